// Who a player is, and who is whose friend. Friends are two players who asked each other.
import { isPerson, personOf } from '../people.js';
import { Teams } from '../world/teams.js';

const ticksAt1970 = 621355968000000000;
const asked = (server, code) => (server.store.shared('friendRequests')[code] ??= []);

const friendStatus = (server, me, other) => {
    const mine = asked(server, me).includes(other), theirs = asked(server, other).includes(me);
    return mine && theirs ? 2 : mine ? 1 : 0;
};

// The record comes a little later than the news of a beaten level.
export const levelOf = (player) => Math.max(player.record?.gameData?.level ?? 1, (player.state('levels').beaten ?? 0) + 1);

const accountOf = (server, player) => {
    const { userData = {}, gameData = {} } = player.record ?? {};
    const wins = player.state('wins'), help = player.state('help');
    return {
        code: player.code, displayName: userData.displayName ?? '', country_code: userData.country_code,
        avatar_id: userData.avatar_id ?? 0, avatar_url: userData.avatar_url, avatar_frame: gameData.frame?.frameList?.[0],
        avatar_frame_expiration: gameData.frame?.listExpirationDate?.[0],
        nameStyleData: gameData.nameStyleOwned?.ownedList?.[gameData.nameStyleOwned.usingIndex],
        level: levelOf(player),
        created: userData.created_date ? (userData.created_date - ticksAt1970) / 10000 : server.now(),
        star: (gameData.levelStar ?? []).reduce((sum, count, i) => sum + count * (i + 1), 0),
        firstTryWins: wins.firstTry ?? 0, quorellRaceWin: wins.race ?? 0, starTourWin: wins.stars ?? 0, duelWin: wins.duel ?? 0,
        helpsMade: help.made ?? 0, helpsReceived: help.received ?? 0, online: server.isOnline(player.code) ? 1 : 0,
    };
};

const day = (time) => new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' });

const teamOf = (server, code) => {
    const { code: team_code, avatar_id: team_avatar, name: team_name } = Teams.of(server).ofMember(code) ?? { code: 0, avatar_id: 0, name: '' };
    return { team_code, team_avatar, team_name };
};

// Anybody of this world, or nothing.
export const profileOf = (server, code) => {
    const account = server.player(code);
    const profile = account ? accountOf(server, account) : isPerson(code) && personOf(server, code);
    return profile ? { ...profile, ...teamOf(server, code) } : undefined;
};

export const requests = {
    cs_user_basic_info({ server, player, send }, { code }) {
        const profile = profileOf(server, code);
        if (!profile) return { success: false, message: 'Nobody has this number' };
        const { created, ...info } = profile;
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
