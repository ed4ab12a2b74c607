// Small questions to the game's own functions.
#include <stdexcept>

#include "data/ids/data_service.h"
#include "data/sdk/f_device_info_repo.h"
#include "developer/calls.h"
#include "engine/script/developer_tool.h"
#include "foundation/common/core_extensions.h"
#include "foundation/text/any_text.h"
#include "shop/purchase/purchaser.h"

namespace talmo {
namespace {

using Arguments = std::vector<std::string>;

// A wrong number of arguments and a type that does not parse end in the same exception, whose text
// shows the right form.
const DeveloperTool replaceType("TestDataService", "ITEM TYPE", "an item's id with another type", [](const Arguments& arguments) {
    const auto type = arguments.size() == 2 ? ParseInt(arguments[1]) : std::nullopt;
    if (!type) throw std::invalid_argument("TestDataService ITEM TYPE, such as f.1.0 12");
    return ToolReport{DataService::ReplaceItemIdType(arguments[0], *type)};
});

// sscanf reads the number at the start and leaves what follows: "2.5x" counts as 2.5. %g writes no
// trailing zeros, so that comes out as 2.5 and not as 2.500.
const DeveloperTool round("DebugRoundFloat", "NUMBER", "a number as levels keep it, with three decimals", [](const Arguments& arguments) {
    float number = 0;
    if (arguments.size() != 1 || std::sscanf(arguments[0].c_str(), "%f", &number) != 1) throw std::invalid_argument("DebugRoundFloat NUMBER");
    char text[32];
    std::snprintf(text, sizeof text, "%g", CoreExtensions::Round(number, 3));
    return ToolReport{text};
});

// Only Apple's store can be asked for what was bought before; the others tell by themselves.
void RestorePurchases() {
    // IsNull is asked first, so that Instance is reached just when there is a purchaser. Both ways
    // end in a line in the log and change nothing else.
    if (Purchaser::IsNull() || !Purchaser::Instance().IsInitialized()) return Log::Info("RestorePurchases FAIL. Not initialized.");
    Log::Info("RestorePurchases FAIL. Not supported on this platform. Current = " + FDeviceInfoRepo::Platform());
}
const ScriptStep restore("call RestorePurchases", &Call<&RestorePurchases>);

}  // namespace
}  // namespace talmo
