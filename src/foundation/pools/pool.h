#pragma once
#include <algorithm>
#include <deque>

#include "engine/core/component.h"

namespace talmo {

// Parks copies of one template. A subclass names itself and describes its template:
//
//     class RowPool : public Pool<Row> {
//         COMPONENT(RowPool, Pool<Row>);
//         FIELD(Ref<Row>, prefab);
//     protected:
//         const Row* Template() const override { return prefab; }
//     };
template <class T>
class Pool : public Component {
public:
    T* Spawn(bool autoActive) {
        T* item = nullptr;
        while (!item && !pool_.empty()) {
            item = pool_.front();
            pool_.pop_front();
        }
        if (!item) item = Instantiate(*Template(), &Owner());
        if (autoActive) item->Owner().SetActive(true);
        return item;
    }
    void DeSpawnFood(T* item) {
        if (!item) return;
        if (std::find(pool_.begin(), pool_.end(), Ref<T>(item)) == pool_.end()) pool_.push_back(item);
        item->Owner().SetActive(false);
    }

protected:
    virtual const T* Template() const = 0;

private:
    std::deque<Ref<T>> pool_;
};

}  // namespace talmo
