// What comes from outside passes here once, so that no feature has to doubt it: own names only, numbers that are exact, and
// players known by whole numbers. Web pages send their origin, games and scripts have none.
const highestCode = 2 ** 31 - 1;
const isCode = (name) => /^(player_|team_|user_)?code$/.test(name);

export const isWholeCode = (value) => Number.isInteger(value) && value >= 0 && value <= highestCode;

export const isSound = (value, name = '') => {
    if (isCode(name)) return value === null || isWholeCode(value);
    if (typeof value === 'number') return Math.abs(value) <= Number.MAX_SAFE_INTEGER;
    if (typeof value !== 'object' || value === null) return true;
    return Object.keys(value).every((key) => key !== '__proto__' && isSound(value[key], Array.isArray(value) ? '' : key));
};

export const isWebPage = (request) => request.headers.origin !== undefined;

// Answers by "act", and with an error where that fails.
export const guarded = (act) => async (request, response) => {
    try {
        if (isWebPage(request)) response.writeHead(403).end();
        else await act(request, response);
    } catch (error) {
        if (!response.headersSent) response.writeHead(400);
        response.end(error.message);
    }
};
