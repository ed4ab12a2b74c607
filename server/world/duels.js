// Who fights whom, with what score, and who has won.
import { setTimeout as pause } from 'node:timers/promises';
import { settingsOf } from '../editions.js';
import { Groups, standing } from '../groups.js';
import { chance, countWins, isAwake, isPerson, people } from '../people.js';
import { paceOf } from '../won.js';

const minute = 60_000;
export const defaults = { eventMinutes: 3 * 24 * 60, phaseMinutes: 4 * 60, searchSeconds: 2.5, opensWhenAsked: false };
const shortestSearch = 2;  // so that everybody sees it

export const chest = { locked: 0, canClaim: 1, claimed: 2 };

// Two to four lie on each board.
const balloonsOf = (code, time) => 2 + Math.floor(3 * chance(code, 60, Math.floor(time / 1000) % 86_400));

// Who joins sits down to play: he wins the levels of this sitting, and of the day's others those that fall into the time.
const winsFromNow = (pace, time) => {
    const sitting = pace / Math.ceil(pace / 8);
    return sitting + (pace - sitting) * time / (24 * 60 * minute);
};

export class Duels extends Groups {
    static of(server) {
        return (server.duels ??= new Duels(server));
    }

    constructor(server) {
        super(server, 'duel', {
            seats: 2, reach: Infinity, isReported: true, company: (code, end) => [this.rivalOf(code, end)],
            mayLeave: (_, duel) => duel.seats.some(({ code }) => this.searches.has(code)),
            tell: ({ code }, duel) => server.sendTo(code, 'sc_opponent_score', { score: this.scoresOf(code, duel).rival.points }),
        });
        this.searches = new Map();  // by code: { answer, meet }
    }

    // One who is awake and will win a little less than the player, but something, so that the player wins about six of ten.
    rivalOf(code, end) {
        const now = this.server.now(), wanted = Math.max(1, 0.75 * winsFromNow(paceOf(this.server, code), end - now));
        const distance = (one) => {
            const wins = countWins(one, now, end);
            return wins > 0 ? Math.abs(Math.log(wins / wanted)) + 0.3 * chance(one, code, Math.floor(now / 1000)) : Infinity;
        };
        return people.filter((one) => isAwake(one, now)).map((one) => [distance(one), one]).sort(([a], [b]) => a - b)[0][1];
    }

    begin(player, event) {
        const end = Math.min(event.end, this.server.now() + settingsOf(this.server, 'duel', defaults).phaseMinutes * minute);
        return super.begin(player, { end });
    }

    next(player, event) {
        this.leave(player.code);
        return this.join(player, event);
    }

    // Two real players who search at the same time get each other. One who asks twice searches once.
    search(player, event) {
        const { code } = player;
        const known = this.searches.get(code);
        if (known) return known.answer;
        const search = {};
        const met = new Promise((meet) => { search.meet = meet; });
        const duel = this.next(player, event);
        this.searches.set(code, search);
        if (!duel.seats.some((seat) => isPerson(seat.code))) for (const seat of duel.seats) this.searches.get(seat.code)?.meet();
        return (search.answer = this.waitFor(met).finally(() => this.searches.delete(code)));
    }
    async waitFor(met) {
        const { searchSeconds } = settingsOf(this.server, 'duel', defaults);
        const shortest = Math.min(shortestSearch, searchSeconds);
        await pause(shortest * 1000);
        await Promise.race([met, pause((searchSeconds - shortest) * 1000)]);
    }

    scoresOf(code, duel = this.of(code)) {
        const seats = standing(this.server, duel, { worth: balloonsOf });
        return { mine: seats.find((seat) => seat.code === code).points, rival: seats.find((seat) => seat.code !== code) };
    }

    // A duel is judged when it ends, whether its players are there or not. A tie is lost.
    judge(player) {
        const event = player.state('duel'), duel = this.of(player.code);
        if (!event.isJoined || event.outcome || !duel || duel.end > this.server.now()) return;
        const { mine, rival } = this.scoresOf(player.code);
        event.outcome = mine > rival.points ? 'won' : 'lost';
        if (event.outcome === 'lost') return;
        if (!settingsOf(this.server, 'duel', defaults).opensWhenAsked) this.openChest(event);
        player.count('wins', 'duel');
    }
    openChest(event) {
        if (event.outcome === 'won' && event.chests[event.phase] === chest.locked) event.chests[event.phase] = chest.canClaim;
    }
    watch() {
        super.watch();
        for (const code of Object.keys(this.kept.of)) {
            const player = this.server.player(code);
            if (player) this.judge(player);
        }
    }
}
