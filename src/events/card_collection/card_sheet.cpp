// All cards at once, to see whether each is known by its picture: ./play --show gallery/cards
#include "engine/core/templates.h"
#include "events/card_collection/card_views.h"

namespace talmo {

class CardSheet : public Component {
    COMPONENT(CardSheet, Component);
    FIELD(bool, owned) = true;

protected:
    void OnStart() override {
        for (int i = 0; i < kCardGroups * kCardsPerGroup; ++i) {
            auto* card = Templates::Create<CardCollectionUI>("events/card_collection/card", &Owner());
            card->Init(i / kCardsPerGroup, i % kCardsPerGroup, owned ? 2 : 0);
        }
    }
};

DESCRIBE(CardSheet)

}  // namespace talmo
