// Who a player is, and who is whose friend.
import { card } from '../cards.js';
import { profileOf } from '../profiles.js';
import { refuse } from '../refusal.js';
import { answer, ask, friendStatus, part, requestsTo } from '../world/friends.js';
import { everybody } from '../world/rankings.js';
import { Teams } from '../world/teams.js';

const day = (time) => new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' });

export const requests = {
    cs_user_basic_info({ server, player, send }, { code }) {
        const profile = profileOf(server, code);
        if (!profile) return refuse('Nobody has this number');
        const { created, ...info } = { ...profile, ...Teams.of(server).badgeOf(code) };
        send('sc_user_basic_info', { userInfo: { ...info, created_day: day(created), friend_status: friendStatus(server, player.code, code) } });
    },
    // Parts of names and whole numbers
    cs_search_user({ server, player, send }, { search }) {
        const wanted = String(search ?? '').trim().toLowerCase();
        const isMeant = (code) => code !== player.code && (String(code) === wanted || profileOf(server, code).displayName.toLowerCase().includes(wanted));
        const found = wanted ? everybody(server).filter(isMeant).slice(0, 50) : [];
        send('sc_search_user', { users: found.map((code) => {
            const { frame_expiration, ...who } = card(server, code, 'friend');
            return { ...who, frame_expiratin: frame_expiration, friend_status: friendStatus(server, player.code, code) };
        }) });
    },
    cs_friend_requests({ server, player, send }) {
        send('sc_friend_requests', { users: requestsTo(server, player).map((code) => card(server, code, 'friend')) });
    },
    cs_send_request: ({ server, player }, { code }) => {
        if (!profileOf(server, code)) return refuse('Nobody has this number');
        ask(server, player.code, code);
    },
    cs_response_request({ server, player }, { code, accept }) {
        if (!answer(server, player.code, code, accept === 1)) return refuse('This player has not asked');
    },
    cs_remove_friend: ({ server, player }, { code }) => part(server, player.code, code),
};
