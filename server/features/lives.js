// Lives that teammates offer, one for each help: { to: [{ player_code, player_name }] }.
import { refuse } from '../refusal.js';

const offersTo = (server, code) => server.store.shared('offeredLives')[code] ?? [];

export const eventStatus = ({ server, player }) => ({ free_lives_data: offersTo(server, player.code) });

export const requests = {
    cs_free_lives_data({ server, player, send }) {
        send('sc_free_lives_data', { data: offersTo(server, player.code) });
    },
    cs_free_live({ server, player }, { player_code }) {
        const offers = offersTo(server, player.code);
        const index = offers.findIndex((offer) => offer.player_code === player_code);
        if (index < 0) return refuse('This life is gone');
        offers.splice(index, 1);
    },
};
