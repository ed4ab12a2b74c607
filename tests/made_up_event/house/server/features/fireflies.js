import { edition } from '../editions.js';

const salesOf = (player) => (player.state('fireflies').sales ??= []);

export const eventStatus = ({ server, player, now }) => ({ fireflies: {
    onBoard: 30, coinsForEach: 1000, sales: salesOf(player), timeLeft: edition(server, 'fireflies', { eventMinutes: 7 * 24 * 60 }).end - now,
} });

export const requests = {
    cs_sell_fireflies({ player }, { caught, sale }) {
        if (!(caught > 0)) return { success: false, message: 'Nothing to sell' };
        salesOf(player).push(sale);
    },
};
