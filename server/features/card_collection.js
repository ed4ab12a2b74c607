// The card collection: an edition lasts 30 days, the next one follows at once. Its cards are the game's own matter.
import { edition } from '../editions.js';

const running = ({ server }) => {
    const { index, end } = edition(server, 'card_collection', { eventMinutes: 30 * 24 * 60 });
    return { eventIndex: index, timeEnd: end };
};

export const eventStatus = (context) => ({ collectionEventTime: running(context) });
