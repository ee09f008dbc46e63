#pragma once

namespace Corvane
{

// Ends the overlay that waits for an answer, a moment later: an answer that comes at once would let it flash.
void ClosePayLoad();

} // namespace Corvane
