const salesOf = (player) => (player.state('fireflies').sales ??= []);

export const eventStatus = ({ player }) => ({ fireflies: { onBoard: 30, coinsForEach: 1000, sales: salesOf(player) } });

export const requests = {
    cs_sell_fireflies({ player }, { caught, sale }) {
        if (!(caught > 0)) return { success: false, message: 'Nothing to sell' };
        salesOf(player).push(sale);
    },
};
