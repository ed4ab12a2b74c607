// What the game counts of its offers: the sums of all runs.
const state = (player) => player.state('purchases', { log: '' });

export const requests = {
    cs_get_purchase_log({ player, send }) {
        send('sc_get_purchase_log', { data: state(player).log });
    },
    cs_send_purchase_log({ player }, { data }) {
        state(player).log = data;
    },
    cs_buy_inapp() {},
};
