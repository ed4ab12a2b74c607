#pragma once
// The button by which a developer forces one version of the level files after the other, and then none again.
#include <string>

namespace talmo::ChangeMapVersionTesting {

void OnButtonClick();  // a connected game tells the server the checksums of its next levels in that version
std::string Label();

}  // namespace talmo::ChangeMapVersionTesting
