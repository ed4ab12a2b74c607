#pragma once

namespace talmo {

// While one of these lives, the game's clock stands and its sounds are silent: an ad covers the screen.
class Standstill {
public:
    Standstill();
    ~Standstill();
    Standstill(const Standstill&) = delete;
};

}  // namespace talmo
