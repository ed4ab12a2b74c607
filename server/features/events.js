// What the home screen asks for each time it is shown: every feature adds its part.
import { pack } from '../compressed.js';

export const requests = {
    cs_get_all_event_data_compress(context) {
        const data = { country_code: 'US' };
        for (const feature of context.server.features) Object.assign(data, feature.eventStatus?.(context));
        context.send('sc_get_all_event_data_compress', { data: pack(data) });
    },
    cs_get_seq_event_info(context) {
        const turns = {};
        for (const feature of context.server.features) Object.assign(turns, feature.eventTurn?.(context));
        context.send('sc_get_seq_event_info', turns);
    },
};
