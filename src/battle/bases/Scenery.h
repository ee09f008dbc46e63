#pragma once

namespace Corvane
{

// A house or a battlefield. It stays until the next one is there, so that no frame shows a gap.
class Scenery
{
public:
    // The next one has just been asked for under this serial id. It replaces another that is still loading.
    void Await(int serialId);
    void StopAwaiting();

    // Once a frame. True when the next one has come, and the old one has gone.
    bool TakeOver();

    void Hide(); // what is loading too

    int SerialId() const { return m_Shown; } // of what stands, 0 for nothing

private:
    int m_Shown = 0, m_Awaited = 0;
};

} // namespace Corvane
