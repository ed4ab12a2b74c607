import { edition } from '../editions.js';
import { refuse } from '../refusal.js';

const stateOf = (player) => player.state('fireflies', { isJoined: false, total: 0, sales: [] });

export const eventStatus = ({ server, player, now }) => ({ fireflies: {
    onBoard: 30, coinsForEach: 1000, ...stateOf(player), timeLeft: edition(server, 'fireflies', { eventMinutes: 7 * 24 * 60 }).end - now,
} });

export const requests = {
    cs_join_fireflies({ player }) {
        if (stateOf(player).isJoined) return refuse('You are in already');
        stateOf(player).isJoined = true;
    },
    cs_count_fireflies({ player }, { caught }) { stateOf(player).total += caught; },
    cs_sell_fireflies({ player }, { caught, sale }) {
        if (!(caught > 0)) return refuse('Nothing to sell');
        stateOf(player).sales.push(sale);
    },
};
