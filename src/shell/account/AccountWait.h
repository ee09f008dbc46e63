#pragma once

namespace Corvane
{

// Ends the overlay that waits for an answer, a moment later: an answer that comes at once would let it flash.
void ClosePayLoad();

// A notice for whoever has waited in vain: the cloud does not answer, or the device is offline.
void TellOfFailure();

} // namespace Corvane
