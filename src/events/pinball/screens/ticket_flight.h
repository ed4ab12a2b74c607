#pragma once
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/sound/sounds.h"
#include "engine/ui/group.h"
#include "engine/ui/text.h"

namespace talmo {

class SoundPool;

// After a run: what the pins brought flies to the slot's multiplier, grows by it and goes on to the bar of the milestone.
class TicketFlight : public Component {
    COMPONENT(TicketFlight, Component);
    FIELD(Ref<GameObject>, flyTicket);
    FIELD(Ref<Group>, flyTicketCG);
    FIELD(Ref<Text>, flyTicketTmp);
    FIELD(Ref<Text>, flyMultiplierTmp);
    FIELD(Ref<GameObject>, originTicket);          // starts here
    FIELD(Ref<GameObject>, flyTicket_MiddlePos);   // meets the multiplier here
    FIELD(Ref<GameObject>, progressTicket);        // ends here
    FIELD(Ref<Particles>, flyTicketPtc);
    FIELD(Ref<Particles>, progressTicketPtc);
    FIELD(ContentName<TextStyleNames>, blackFont) = "title";
    FIELD(ContentName<TextStyleNames>, greenFont) = "on_green";
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(ContentName<SoundNames>, explodeSound) = "Coin_Get_Main_Menu";
    FIELD(float, ticketMoveDur) = 0.9f;
    FIELD(float, multiplierAppearDur) = 0.5f;
    FIELD(float, multiplierIdleDur) = 0.1f;
    FIELD(float, multiplierMoveDur) = 1;
    FIELD(float, ticketIdleDur) = 0.35f;
    FIELD(Vec2, A1){0, 0.3f};
    FIELD(Vec2, B1){-0.3f, 0};
    FIELD(Vec2, A2){0.3f, -0.3f};
    FIELD(Vec2, B2){0, -0.3f};
    FIELD(Curve, popCurve) = Ease::OutBack;

    void OnClaimTicket(int originPoint, int point, Text& multiplier, std::function<void()> onComplete);
    void Stop();

private:
    Vec3 PlaceOf(GameObject& thing) const;

    Tween onClaimSeq_;
};

}  // namespace talmo
