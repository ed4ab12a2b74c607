#pragma once
// Finds the SDK's services. Each class names itself beside its code:
//
//     static const bool registered = FGenerics::Register<IFInit, AdvertisingIdInit>(1);
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "foundation/sdk/exec_state.h"
#include "foundation/sdk/f_game_obj.h"

namespace talmo {

// A step of the SDK's start.
class IFInit {
public:
    virtual ~IFInit() = default;
    virtual Task Init() = 0;
};
// Hears that the game goes on after a stop.
class IPioneerService {
public:
    virtual ~IPioneerService() = default;
    virtual void OnPreContinue() = 0;
};
// Hears that the game stops.
class ITerminalService {
public:
    virtual ~ITerminalService() = default;
    virtual void OnPostStop() = 0;
};

class FGenerics {
public:
    // Lower places come first.
    template <class Interface, class Service>
    static bool Register(int place = 0) {
        auto& services = Services<Interface>();
        auto after = services.begin();
        while (after != services.end() && after->place <= place) ++after;
        services.insert(after, {place, &GetInstance<Interface, Service>});
        return true;
    }

    // A new instance of every service; one that cannot be made is left out.
    template <class Interface>
    static std::vector<std::shared_ptr<Interface>> GetInstances() {
        std::vector<std::shared_ptr<Interface>> instances;
        for (const auto& service : Services<Interface>()) {
            try {
                instances.push_back(service.make());
            } catch (...) {
            }
        }
        return instances;
    }

private:
    template <class Interface>
    struct Entry {
        int place;
        std::shared_ptr<Interface> (*make)();
    };
    template <class Interface>
    static std::vector<Entry<Interface>>& Services() {
        static std::vector<Entry<Interface>> services;
        return services;
    }

    // Components go onto the SDK's host object, which owns them.
    template <class Interface, class Service>
    static std::shared_ptr<Interface> GetInstance() {
        if constexpr (std::is_base_of_v<Component, Service>) {
            Service* component = FGameObj::AddIfNotExist<Service>();
            if (!component) throw FSdkException("Failed to created instance of type: " + Service::StaticType().name);
            return std::shared_ptr<Interface>(std::shared_ptr<void>(), component);
        } else {
            return std::make_shared<Service>();
        }
    }
};

}  // namespace talmo
