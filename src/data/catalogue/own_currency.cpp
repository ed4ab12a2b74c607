/*
 * Keeps a register of the currencies alive at the moment. Constructing one adds a pointer to its
 * description, destroying it removes that pointer, and both Find forms search the register.
 */
#include "data/catalogue/own_currency.h"

#include <algorithm>
#include <vector>

namespace talmo {
namespace {

std::vector<const OwnCurrency::Description*>& All() {
    // Created on first use, so global currencies can register whatever the order of their
    // construction.
    static std::vector<const OwnCurrency::Description*> currencies;
    return currencies;
}

template <class Member, class Value>
const OwnCurrency::Description* FindBy(Member member, const Value& value) {
    const auto found = std::ranges::find_if(All(), [&](auto* one) { return one->*member == value; });
    return found == All().end() ? nullptr : *found;
}

}  // namespace

OwnCurrency::OwnCurrency(Description description) : description_(std::move(description)) { All().push_back(&description_); }
OwnCurrency::~OwnCurrency() { std::erase(All(), &description_); }

const OwnCurrency::Description* OwnCurrency::Find(std::string_view name) { return FindBy(&Description::name, name); }
const OwnCurrency::Description* OwnCurrency::Find(int number) { return FindBy(&Description::number, number); }

}  // namespace talmo
