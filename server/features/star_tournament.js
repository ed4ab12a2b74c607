// The star tournament: whoever has caught the most stars after a day gets a chest. It goes on for three days, then the next
// three begin. "share star_tournament" changes how it runs: { eventMinutes, phaseMinutes, players, prizes }, for tournaments
// that begin after that.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, settingsOf } from '../editions.js';
import { Groups, standing } from '../groups.js';
import { chance } from '../people.js';
import { refuse } from '../refusal.js';

const day = 24 * 60;
const usual = { eventMinutes: 3 * day, phaseMinutes: day, players: 10, prizes: 3 };

// A level holds two to four, and few leave one behind.
export const starsOf = (code, time) => 2 + Math.floor(3 * chance(code, 40, Math.floor(time / 1000)));

let tournaments;

export const setUp = (server) => {
    tournaments = new Groups(server, 'star_tournament', { times: 1.25, awake: true, isReported: true, tell: sendTournament });
};

// Games count whole seconds, so for them it ends a little earlier.
const isOver = (tournament, now) => tournament.end - now < 1000;

const ranked = (server, tournament) => standing(server, tournament, { worth: starsOf });

function sendTournament({ server, code }, tournament) {
    server.sendTo(code, 'sc_get_star_tournament_data', { data: pack({
        playersData: ranked(server, tournament).map((one, rank) => ({ ...card(server, one.code, 'tournament'), rank, score: one.points })),
        rewards: Array.from({ length: tournament.prizes }, (_, rank) => ({ rewards: [], chest: '', min: rank, max: rank })),
        timeLeftOfPhase: tournament.end - server.now(),
    }) });
}

// The rank of a chest that waits, or -1.
function earned(server, code) {
    const tournament = tournaments.of(code);
    if (!tournament || !isOver(tournament, server.now())) return -1;
    return ranked(server, tournament).slice(0, tournament.prizes).findIndex((one) => one.code === code);
}

const status = ({ server, player, now }) =>
    ({ timeLeft: edition(server, 'star_tournament', usual).end - now, status: Number(tournaments.of(player.code) !== undefined) });

export const eventStatus = (context) => ({ stStatus: status(context) });

export const eventTurn = ({ server, player }) =>
    ({ st: { ie: 1, j: Number(tournaments.of(player.code) !== undefined), hr: Number(earned(server, player.code) >= 0) } });

export const requests = {
    cs_get_star_tournament_status(context) { context.send('sc_get_star_tournament_status', status(context)); },
    cs_get_star_tournament_data(context) {
        const tournament = tournaments.of(context.player.code);
        if (tournament) sendTournament(context.player, tournament);
        else context.send('sc_get_star_tournament_status', status(context));
    },
    cs_join_star_tournament({ server, player, now }) {
        const { phaseMinutes, players, prizes } = settingsOf(server, 'star_tournament', usual);
        tournaments.seats = players;
        const { end } = edition(server, 'star_tournament', usual);
        tournaments.join(player, { end: Math.min(end, now + phaseMinutes * 60_000), prizes });
    },
    cs_claim_star_tournament_score({ player, now }, { score }) {
        const tournament = tournaments.of(player.code);
        if (!tournament || isOver(tournament, now)) return refuse('This tournament is over');
        if (!Number.isInteger(score) || score < 1) return refuse('There are no stars to count');
        tournaments.score(player, tournament.seats.find(({ code }) => code === player.code).points + score);
    },
    cs_claim_star_tournament_reward({ server, player }, { index }) {
        const rank = earned(server, player.code);
        if (rank < 0 || rank !== index) return refuse('There is nothing to claim');
        player.count('wins', 'stars');
        tournaments.leave(player.code);
    },
    // A chest that waits is never given up. The answer tells of the next tournaments.
    cs_finish_star_tournament(context) {
        const { server, player, now, send } = context;
        const tournament = tournaments.of(player.code);
        if (tournament && isOver(tournament, now) && earned(server, player.code) < 0) tournaments.leave(player.code);
        send('sc_get_star_tournament_status', status(context));
    },
};
