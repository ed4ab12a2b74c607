// TALMO_TODAY=2026-08-03T09:00 in the environment: the minute of universal time at which a new server's clock begins.
// The game reads the same (engine/core/today.h).

// In milliseconds since 1970; undefined: the machine's own day.
export function givenToday(text = process.env.TALMO_TODAY) {
    if (!text) return undefined;
    const time = Date.parse(`${text}Z`);
    if (!(time >= 0) || new Date(time).toISOString() !== `${text}:00.000Z`) {
        throw new Error(`TALMO_TODAY: expected a day and a time such as 2026-08-03T09:00, not '${text}'`);
    }
    return time;
}
