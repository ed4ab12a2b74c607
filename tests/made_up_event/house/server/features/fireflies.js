export const eventStatus = () => ({ fireflies: { onBoard: 30, coinsForEach: 1000 } });

export const requests = {
    cs_sell_fireflies(context, { caught }) {
        if (!(caught > 0)) return { success: false, message: 'Nothing to sell' };
    },
};
