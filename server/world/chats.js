// The chat rooms of teams: { messages, lastMessage, members } is what of a team they know.
import { randomUUID } from 'node:crypto';
import { profileOf } from '../profiles.js';

export const pageSize = 20;
export const maxHelps = 5;
const keptMessages = 3000, day = 24 * 3600_000;

// What teammates get of a pack that one of them bought.
const gifts = {
    team_collection_offer_9_99: [['Coin', 100], ['LivesUnlimited', 15]],
    team_collection_offer_19_99: [['Coin', 250], ['LivesUnlimited', 30]],
    team_collection_offer_39_99: [['Coin', 500], ['LivesUnlimited', 60]],
};
export const isGift = (productId) => Object.hasOwn(gifts, productId);

// Without what only the server knows.
const told = ({ closed, claimed, ...message }) => message;

export class Chats {
    constructor(server) {
        this.server = server;
    }

    roomId(team) {
        return `TEAM_${team.code}`;
    }

    post(team, sender, type, content, { quiet = false, expires = 0 } = {}) {
        const profile = sender ? profileOf(this.server, sender) ?? {} : {};
        const id = ++team.lastMessage;
        const message = {
            sender_code: sender, sender_avatar_id: profile.avatar_id ?? 0, sender_avatar_url: profile.avatar_url ?? '',
            sender_name: profile.displayName ?? '', receiver_code: 0, room_message_id: id, room_message_update_id: id,
            room_message_uuid: randomUUID(), room_message_type: type, room_message_content: content,
            room_message_interact_available: type !== 'TEXT', room_type: 'TEAM', room_id: this.roomId(team), created_date: this.server.now(),
            sender_frame_id: profile.avatar_frame ?? 0, sender_frame_expiration: profile.avatar_frame_expiration ?? -1,
            expired_date: expires, nameStyleData: profile.nameStyleData ?? { form: 0, expiration: -1 },
        };
        team.messages.push(message);
        if (team.messages.length > keptMessages) team.messages.shift();
        if (!quiet) this.spread(team, message);
        return message;
    }

    say(team, text) {
        this.post(team, 0, 'TEXT', text);
    }

    spread(team, message) {
        for (const { code } of team.members) this.send(code, message);
    }

    send(code, message) {
        this.server.sendTo(code, 'sc_room_message', { message: told(message) });
    }

    change(team, message, content) {
        message.room_message_content = content;
        message.room_message_update_id = ++team.lastMessage;
    }

    // It keeps its place, so that pages never slip while somebody reads them.
    close(team, message) {
        if (message.closed) return;
        message.closed = true;
        this.change(team, message, message.room_message_content);
        this.spread(team, message);
    }

    postHelp(team, sender, helps = 0, quiet = false) {
        const helpers = team.members.map(({ code }) => code).filter((code) => code !== sender).slice(0, helps);
        const content = { currency: 'golden_quorell', num_helps: helpers.length, max_helps: maxHelps, helper_codes: helpers };
        return this.post(team, sender, 'HELP', JSON.stringify(content), { quiet });
    }

    postGift(team, sender, pack, quiet = false) {
        const rewards = gifts[pack].map(([rewardType, quantity]) => ({ rewardType, quantity, form: 0, expiration: -1 }));
        const content = JSON.stringify({ gift_pack: pack, unlimited_lives: 0, rewards });
        return this.post(team, sender, 'GIFT', content, { quiet, expires: this.server.now() + day });
    }

    // Newest first, as `code` may see it.
    page(team, code, page) {
        const end = team.messages.length - page * pageSize;
        const messages = end > 0 ? team.messages.slice(Math.max(0, end - pageSize), end).reverse() : [];
        return {
            room_type: 'TEAM', room_id: this.roomId(team), page, total_pages: Math.max(1, Math.ceil(team.messages.length / pageSize)),
            messages: messages.filter((one) => !one.closed && !one.claimed?.includes(code)).map(told),
        };
    }
}
