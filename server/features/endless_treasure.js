// The endless treasure runs by the remote configuration alone: a window lasts a week, and the next one follows. Its dates are
// its name, so they stay the same until it is over.
import { edition } from '../editions.js';

const day = 24 * 60;

const dateText = (time) => {
    const [date, clock] = new Date(time).toISOString().split('T');
    const [year, month, dayOfMonth] = date.split('-');
    return `${month}/${dayOfMonth}/${year} ${clock.slice(0, 8)}`;
};

export const setUp = (server) => {
    let chosen;  // by "server config"
    Object.defineProperty(server.gateway.response.configs, 'ENDLESS_CONFIG', {
        enumerable: true,
        get() {
            if (chosen !== undefined) return chosen;
            const { start, end } = edition(server, 'endless_treasure', { eventMinutes: 7 * day });
            return `20|${dateText(start)}|${dateText(end)}`;
        },
        set(text) { chosen = text; },
    });
};
