// The golden treasure lies in the player's own record. The server says which edition runs, how long, and what it collects.
import { edition } from '../editions.js';

const collected = [800, 801, 802];

const running = ({ server, now }) => {
    const { index, end } = edition(server, 'golden_treasure', { eventMinutes: 7 * 24 * 60 });
    return { eventIndex: index, timeLeft: Math.ceil((end - now) / 1000), itemType: collected[index % collected.length] };
};

export const eventStatus = (context) => ({ checkGoldenTreasureData: running(context) });

export const requests = {
    cs_golden_treasure(context) { context.send('sc_golden_treasure', running(context)); },
};
