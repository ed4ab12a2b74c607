// Who a player is, and who is whose friend. Friends are two players who asked each other.
import { profileOf } from '../profiles.js';
import { Teams } from '../world/teams.js';

const asked = (server, code) => (server.store.shared('friendRequests')[code] ??= []);

const friendStatus = (server, me, other) => {
    const mine = asked(server, me).includes(other), theirs = asked(server, other).includes(me);
    return mine && theirs ? 2 : mine ? 1 : 0;
};

const day = (time) => new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' });

const teamOf = (server, code) => {
    const { code: team_code, avatar_id: team_avatar, name: team_name } = Teams.of(server).ofMember(code) ?? { code: 0, avatar_id: 0, name: '' };
    return { team_code, team_avatar, team_name };
};

export const requests = {
    cs_user_basic_info({ server, player, send }, { code }) {
        const profile = profileOf(server, code);
        if (!profile) return { success: false, message: 'Nobody has this number' };
        const { created, ...info } = { ...profile, ...teamOf(server, code) };
        send('sc_user_basic_info', { userInfo: { ...info, created_day: day(created), friend_status: friendStatus(server, player.code, code) } });
    },
    cs_send_request({ server, player }, { code }) {
        if (code !== player.code && !asked(server, player.code).includes(code)) asked(server, player.code).push(code);
    },
    cs_remove_friend({ server, player }, { code }) {
        for (const [one, other] of [[player.code, code], [code, player.code]])
            server.store.shared('friendRequests')[one] = asked(server, one).filter((each) => each !== other);
    },
};
