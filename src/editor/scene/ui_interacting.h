#pragma once

namespace talmo::CreateMap_UIInteracting {

bool IsInteracting();  // the mouse is over a panel, so that the tools must not take it
bool IsTyping();       // the keys write into a field
bool IsDialogOpen();   // the keys must not work on the board behind it

}  // namespace talmo::CreateMap_UIInteracting
