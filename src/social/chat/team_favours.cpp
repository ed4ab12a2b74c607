/*
 * Carries out two favours between teammates, helping and claiming a gift, so that each is paid
 * when the server grants it. Help and ClaimGift describe the favour as an OpenClaim, named by its
 * kind and the message's uuid, and pass it with the request to Claims::Send. The two Kind objects
 * supply what the claims code needs later: how to pay, and how to ask again about claims that are
 * still open.
 */
#include "social/chat/team_favours.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "net/session/future.h"

namespace talmo::TeamFavours {
namespace {

constexpr std::string_view kHelp = "team_help", kGift = "team_gift";
constexpr int kPatience = 5;

// The server answers a repeated request as it did the first, so asking again tells how things stand.
void AskAgain(std::string_view of) {
    // Settle is used here just to read: the answer Open leaves a claim as it was. Requests go out
    // after the walk has ended, because their answers call Settle themselves.
    std::vector<OpenClaim> open;
    Claims::Settle(of, [&](const OpenClaim& claim) {
        open.push_back(claim);
        return Claims::Fate::Open;
    });
    for (const OpenClaim& claim : open) {
        CSRoomMessageInteract request;
        request.SetRoom(RoomType::TEAM);
        request.room_message_uuid = claim.step;
        // These are the same words that Help and ClaimGift send the first time, so the server sees
        // a repeated request and not a new one.
        request.room_message_interact_content = of == kGift ? "claim" : "";
        request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kPatience, [claim](const CSSCResponse& answer) {
            if (!answer._id) return;  // it was never asked
            Claims::Settle(claim.of, [&](const OpenClaim& one) {
                // An answer decides about its own claim; others of the same kind stay open.
                if (one.step != claim.step) return Claims::Fate::Open;
                return answer.success ? Claims::Fate::Granted : Claims::Fate::Refused;
            });
        });
    }
}

const Claims::Kind helps{{
    .of = std::string(kHelp),
    .pay = [](const OpenClaim&) {
        // The amount is read from the config at the time of payment, which is why Help leaves the
        // claim's rewards empty.
        DataManager::Instance().AddReward({{RewardItemType::Coin, GameConfig::Now().COIN_HELP_REWARD}}, SourceSinkTypeEnum::Team_Help,
                                          "Team_Help_Reward", "Reward of team help", false);
    },
    .ask = [] { AskAgain(kHelp); },
}};

const Claims::Kind gifts{{
    .of = std::string(kGift),
    .pay = [](const OpenClaim& claim) {
        // Everything paid here comes out of the claim, so the chat message is no longer needed by
        // then.
        DataManager::Instance().AddReward(claim.rewards, SourceSinkTypeEnum::TeamGift, "Team UI", claim.edition, false);
    },
    .ask = [] { AskAgain(kGift); },
}};

void Send(const OpenClaim& claim, const RoomMessageInfo& message, std::string content, Claims::OnEnd onEnd) {
    CSRoomMessageInteract request(message, std::move(content));
    Claims::Send(claim, request, kPatience, std::move(onEnd));
}

}  // namespace

void Help(const RoomMessageInfo& request, Claims::OnEnd onEnd) {
    Send({std::string(kHelp), request.room_id, request.room_message_uuid, {}}, request, "", std::move(onEnd));
}

void ClaimGift(const RoomMessageInfo& gift, Claims::OnEnd onEnd) {
    const auto content = gift.Content<TeamGiftData>();
    std::vector<RewardData> rewards = content.rewards;
    // Unlimited lives stand in a field of their own in the message and join the list as one more
    // reward: two rewards and a value of 30 make three entries, a value of 0 leaves two.
    if (content.unlimited_lives > 0) rewards.emplace_back(RewardItemType::LivesUnlimited, content.unlimited_lives);
    Send({std::string(kGift), content.gift_pack, gift.room_message_uuid, std::move(rewards)}, gift, "claim", std::move(onEnd));
}

bool IsUnderWay(const RoomMessageInfo& message) {
    return Claims::IsUnderWay(message.Is(RoomMessageType::GIFT) ? kGift : kHelp, message.room_message_uuid);
}

}  // namespace talmo::TeamFavours
