/*
 * Builds one timed sequence in which a ticket flies to a meeting point, takes up a copy of the
 * slot's multiplier and goes on to the milestone bar. OnClaimTicket first sets every starting
 * value, then inserts the moves, fades and calls at times worked out from the durations. Stop ends
 * the sequence and hides both flying parts.
 */
#include "events/pinball/screens/ticket_flight.h"

#include "app/audio/sound_pool.h"
#include "engine/ui/style.h"

namespace talmo {

DESCRIBE(TicketFlight)

Vec3 TicketFlight::PlaceOf(GameObject& thing) const { return Owner().ToLocal(thing.Position()); }

void TicketFlight::Stop() {
    onClaimSeq_.Kill();
    flyTicket->SetActive(false);
    flyMultiplierTmp->Owner().SetActive(false);
}

void TicketFlight::OnClaimTicket(int originPoint, int point, Text& multiplier, std::function<void()> onComplete) {
    GameObject &ticket = *flyTicket, &label = flyMultiplierTmp->Owner();
    // All places are brought into this component's own space, since the objects may hang under
    // different parents.
    const Vec3 start = PlaceOf(*originTicket), labelStart = PlaceOf(multiplier.Owner());
    const Vec3 middle = PlaceOf(*flyTicket_MiddlePos), end = PlaceOf(*progressTicket);
    // An earlier flight may have been stopped anywhere, so the starting values are set anew each
    // time.
    flyTicketCG->alpha = 0;
    ticket.SetLocalPosition(start);
    ticket.SetLocalScale(0.5f);
    flyTicketTmp->text = "+" + std::to_string(originPoint);
    flyTicketTmp->style = blackFont;
    flyTicketTmp->color = {};
    flyMultiplierTmp->text = multiplier.text;
    flyMultiplierTmp->color.a = 0;
    label.SetLocalPosition(labelStart);
    label.SetLocalScale(0);
    ticket.SetActive(true);
    label.SetActive(true);

    // The multiplier's own way is what carries the ticket on.
    const Vec2 onward(middle - labelStart);
    // The bends scale with the multiplier's way: for onward (100, 200), A2 moves the first control
    // point by (30, -60) from the middle and B2 the second by (0, -60) from the end.
    const Bezier toBar{middle + Vec3(onward * A2, 0), end + Vec3(onward * B2, 0), end};
    // With the default durations the multiplier leaves at 0.6 s, meets the ticket at 1.6 s, and
    // the ticket goes on at 1.95 s to arrive at 2.85 s.
    const float leaves = multiplierAppearDur + multiplierIdleDur, meets = leaves + multiplierMoveDur, goesOn = meets + ticketIdleDur;
    const auto explode = [this] {
        if (soundPool) soundPool->PlaySound(explodeSound, 0.1f, 1);
    };
    // Two sequences at once would pull the same objects to different places.
    onClaimSeq_.Kill();
    onClaimSeq_ = Tween::Sequence(this);
    const auto add = [this](float at, Tween part, Curve ease) { onClaimSeq_.Insert(at, part.SetEase(ease)); };
    add(0, Tween::MoveLocal(ticket, {Bezier::Bent(start, middle, A1, B1)}, ticketMoveDur), Ease::OutBack);
    add(0, Tween::Scale(ticket, 1.5f, ticketMoveDur), Ease::OutBack);
    add(0, Tween::Fade(flyTicketCG, 1, ticketMoveDur), Ease::OutQuart);
    // The particles start shortly before the ticket arrives, at 0.7 s with the default duration.
    onClaimSeq_.InsertCall(ticketMoveDur - 0.2f, [this] { flyTicketPtc->Restart(); });
    add(0, Tween::Scale(label, 0.6f, multiplierAppearDur), Ease::OutBack);
    add(0, Tween::Fade(flyMultiplierTmp, 1, multiplierAppearDur), Ease::OutQuart);
    add(leaves, Tween::MoveLocal(label, {Bezier::Bent(labelStart, middle, A2, B2)}, multiplierMoveDur), Ease::InBack);
    add(leaves, Tween::Scale(label, 1.5f, multiplierMoveDur), Ease::InBack);
    // The label caught here is the flying copy; the slot's own text stays as it is. 20 tickets in
    // a slot of 3 change from "+20" to "+60".
    onClaimSeq_.InsertCall(meets, [this, &label, total = originPoint * point, explode] {
        flyTicketPtc->Restart();
        label.SetActive(false);
        flyTicketTmp->style = greenFont;
        flyTicketTmp->text = "+" + std::to_string(total);
        flyTicketTmp->color = {153 / 255.f, 214 / 255.f, 66 / 255.f};
        explode();
    });
    add(meets, Tween::Scale(ticket, 1.2f, ticketIdleDur), popCurve);
    add(goesOn, Tween::MoveLocal(ticket, std::vector{toBar}, ticketMoveDur), Ease::InBack);
    add(goesOn, Tween::Scale(ticket, 0.7f, ticketMoveDur), Ease::InBack);
    // onComplete is called last, so whatever it starts finds the ticket already hidden.
    onClaimSeq_.OnComplete([this, &ticket, explode, onComplete = std::move(onComplete)] {
        explode();
        ticket.SetActive(false);
        progressTicketPtc->Restart();
        onComplete();
    });
}

}  // namespace talmo
