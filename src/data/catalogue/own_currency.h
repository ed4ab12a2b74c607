#pragma once
// Something that only one feature gives and keeps, such as the balls of an event. Once described it is a reward like all
// others: configuration texts name it by its number, the grant path pays it, and whatever shows rewards shows it.
//
//     const OwnCurrency balls({.name = "Ball", .number = 100, .picture = "ball", .add = [](int quantity) { ... }});
//     RewardData reward(balls.Name(), 15);
#include <functional>
#include <string>
#include <string_view>

namespace talmo {

class OwnCurrency {
public:
    struct Description {
        std::string name;     // no RewardItemType's
        int number = 0;       // in configuration texts; nor this one
        std::string picture;
        std::function<void(int quantity)> add;  // to what the player has; the one who pays saves
    };

    explicit OwnCurrency(Description description);
    ~OwnCurrency();
    OwnCurrency(const OwnCurrency&) = delete;

    const std::string& Name() const { return description_.name; }

    static const Description* Find(std::string_view name);  // null: there is none
    static const Description* Find(int number);

private:
    Description description_;
};

}  // namespace talmo
