// What the game counts of its offers: the sums of all runs. And each receipt counts once, however often a game sends it.
import { createHash } from 'node:crypto';
import { refuse } from '../refusal.js';

const state = (player) => player.state('purchases', { log: '' });

export const requests = {
    cs_get_purchase_log({ player, send }) {
        send('sc_get_purchase_log', { data: state(player).log });
    },
    cs_send_purchase_log({ player }, { data }) {
        state(player).log = data;
    },
    cs_buy_inapp({ player }, { purchaseToken }) {
        const receipts = (state(player).receipts ??= []), receipt = createHash('sha256').update(String(purchaseToken)).digest('base64');
        if (purchaseToken && receipts.includes(receipt)) return refuse('This purchase is known');
        if (purchaseToken) receipts.push(receipt);
    },
};
