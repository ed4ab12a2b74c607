// The balloon streak lies in the player's own record. The server only says which edition runs, and how long.
import { edition } from '../editions.js';

const running = (server) => edition(server, 'balloon_streak', { eventMinutes: 3 * 24 * 60 });

export const eventStatus = ({ server, now }) => {
    const { index, end } = running(server);
    return { checkIndependenceStreakData: { eventIndex: index, timeLeft: Math.ceil((end - now) / 1000) } };
};

export const eventTurn = ({ server, player }) => {
    const joined = player.record?.eventData?.independenceStreakData?.eventJoinIndex ?? 0;
    return { i: { ie: 1, j: Number(joined >= running(server).index) } };
};
