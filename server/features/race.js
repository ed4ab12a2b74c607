// The race: whoever wins some levels first gets one of the prizes. One race follows another for three days, then the next
// three begin. "share race" changes how it runs: { eventMinutes, racers, wins, prizes }, for races that begin after that.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, settingsOf } from '../editions.js';
import { Groups, standing } from '../groups.js';
import { refuse } from '../refusal.js';

const usual = { eventMinutes: 3 * 24 * 60, racers: 5, wins: 5, prizes: 3 };

let races;

export const setUp = (server) => {
    races = new Groups(server, 'race', { isNow: true, isReported: true, tell: sendRace });
};

function sendRace({ server, code }, race) {
    const ranks = standing(server, race, { most: race.wins });
    server.sendTo(code, 'sc_get_race_data_compress', { data: pack({
        players_data: race.seats.map((seat) => {
            const rank = ranks.findIndex((one) => one.code === seat.code);
            return { ...card(server, seat.code, 'race'), rank, point: ranks[rank].points };
        }),
        rewards: Array(race.prizes).fill({ rewardData: [], chest: '' }),
    }) });
}

// The rank of a prize that waits, or -1.
function earned(server, code, race = races.of(code)) {
    const ranks = race ? standing(server, race, { most: race.wins }).slice(0, race.prizes) : [];
    return ranks.findIndex((one) => one.code === code && one.points >= race.wins);
}

function status({ server, player, now }) {
    const race = races.of(player.code), { wins } = settingsOf(server, 'race', usual);
    return { timeLeft: (race ?? edition(server, 'race', usual)).end - now, status: Number(race !== undefined), maxWin: race?.wins ?? wins };
}

export const eventStatus = (context) => ({ raceStatus: status(context) });

export const eventTurn = ({ server, player }) =>
    ({ dr: { ie: 1, j: Number(races.of(player.code) !== undefined), hr: Number(earned(server, player.code) >= 0) } });

export const requests = {
    cs_get_race_status(context) { context.send('sc_get_race_status', status(context)); },
    cs_get_race_data_compress({ player }) {
        const race = races.of(player.code);
        if (race) sendRace(player, race);
    },
    cs_join_race({ server, player }) {
        const { racers, wins, prizes } = settingsOf(server, 'race', usual);
        races.seats = racers;
        races.join(player, { end: edition(server, 'race', usual).end, wins, prizes });
    },
    cs_win_race_level({ player, now }) {
        const race = races.of(player.code);
        if (!race || race.end <= now) return refuse('This race is over');
        const { points } = race.seats.find(({ code }) => code === player.code);
        if (points < race.wins) races.score(player, points + 1);
    },
    cs_get_race_reward({ server, player }, { reward_index }) {
        const rank = earned(server, player.code);
        if (rank < 0 || rank !== reward_index) return refuse('There is nothing to claim');
        player.count('wins', 'race');
        races.leave(player.code);
    },
    // A prize that waits is never given up. The answer tells of the next races.
    cs_finish_race(context) {
        const { server, player, send } = context;
        if (earned(server, player.code) < 0) races.leave(player.code);
        send('sc_get_race_status', status(context));
    },
};
