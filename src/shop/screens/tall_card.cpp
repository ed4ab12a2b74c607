/*
 * Sets a card's new height and moves and scales its marked parts in proportion.
 */
#include "shop/screens/tall_card.h"

#include "engine/ui/rect.h"

namespace talmo {

DESCRIBE(PartOfTallCard)

void PartOfTallCard::Grow(GameObject& card, float before, float after) {
    Rect::Of(card)->size.y = after;
    for (PartOfTallCard* part : card.GetComponentsInChildren<PartOfTallCard>(true)) {
        // A card growing from 400 to 460, with a part described for 520, gives 0.5: the part goes
        // halfway.
        const float share = (after - before) / (part->height - before);
        Rect& rect = *Rect::Of(part->Owner());
        rect.position = glm::mix(rect.position, part->position, share);
        part->Owner().SetLocalScale(glm::mix(1.0f, part->scale, share));
    }
}

}  // namespace talmo
