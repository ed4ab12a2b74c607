// Who somebody of this world is, whether a player has his account or he only exists here.
import { isPerson, personOf } from './people.js';

const ticksAt1970 = 621355968000000000;

// The record comes a little later than the news of a beaten level.
export const levelOf = (player) => Math.max(player.record?.gameData?.level ?? 1, (player.state('levels').beaten ?? 0) + 1);

// As the game lets players write them
const shortened = (name, longest = 24) => [...name.slice(0, 2 * longest)].slice(0, longest).join('');

const accountOf = (server, player) => {
    const { userData = {}, gameData = {} } = player.record ?? {};
    const wins = player.state('wins'), help = player.state('help');
    return {
        code: player.code, displayName: shortened(userData.displayName ?? ''), country_code: userData.country_code,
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

export const profileOf = (server, code) => {
    const account = server.player(code);
    return account ? accountOf(server, account) : isPerson(code) ? personOf(server, code) : undefined;
};
