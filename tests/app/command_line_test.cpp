/*
 * Checks the two readers of launch settings: ReadOptions takes or refuses a --set value, and a
 * GameServer built from RunOptions either throws or writes its address into the static
 * NetworkConstant fields.
 */
#include <gtest/gtest.h>

#include "app/launch/game_server.h"
#include "app/launch/options.h"
#include "net/link/net_monobehavior.h"

namespace talmo {
namespace {

TEST(Launch, RefusesValuesThatAPlayerCannotHave) {
    const auto set = [](const char* value) { return ReadOptions({"--set", value}); };
    // 2147483647 is the largest signed 32-bit number, so one coin more must be refused; level
    // starts at 1, while lives may be 0.
    for (const char* wrong : {"coins=-1", "coins=2147483648", "coins=", "lives=-1", "level=0", "level=two", "colour=red"})
        EXPECT_THROW(set(wrong), std::invalid_argument) << wrong;
    for (const char* right : {"coins=0", "coins=2147483647", "lives=0", "level=1", "auto_push_notification=false"})
        EXPECT_NO_THROW(set(right)) << right;
}

TEST(Launch, TakesAServerByNameAndRefusesOneThatIsNone) {
    const auto use = [](std::string address) {
        RunOptions options;
        options.server = std::move(address);
        GameServer server(options);
    };
    // DNS allows 253 characters in a name, so 300 cannot resolve.
    const std::string noName(300, 'x');
    for (const std::string& wrong : {noName, std::string("127.0.0.1:0"), std::string("127.0.0.1:70000"),
                                     std::string("127.0.0.1:http"), std::string("127.0.0.1:1:2:3")})
        EXPECT_THROW(use(wrong), std::invalid_argument) << wrong;
    use("localhost:4711:4712");
    // The GameServer is already destroyed here, yet its values stay in NetworkConstant.
    EXPECT_EQ(NetworkConstant::SERVER_IP, "127.0.0.1");
    EXPECT_EQ(NetworkConstant::PORT, 4711);
    EXPECT_EQ(NetworkConstant::PORT_UDP, 4712);
}

}  // namespace
}  // namespace talmo
