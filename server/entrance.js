// What comes from outside passes here once, so that no feature has to doubt it: own names only, numbers that are exact, and
// players known by whole numbers. Web pages send their origin, games and scripts have none.
const highestCode = 2 ** 31 - 1;
const isCode = (name) => /^(player_|team_|user_)?code$/.test(name);

export const isWholeCode = (value) => Number.isInteger(value) && value >= 0 && value <= highestCode;

export const isSound = (value, name = '') => {
    if (isCode(name)) return value === null || isWholeCode(value);
    if (typeof value === 'number') return Math.abs(value) <= Number.MAX_SAFE_INTEGER;
    if (typeof value !== 'object' || value === null) return true;
    if (Array.isArray(value)) return value.every((one) => isSound(one));
    if (Buffer.isBuffer(value)) return false;  // games send text alone
    return Object.keys(value).every((key) => key !== '__proto__' && isSound(value[key], key));
};

// What a value has to be, and what a missing one counts as.
const int = { usual: 0, holds: (value) => Number.isInteger(value) && Math.abs(value) <= highestCode };
const long = { usual: 0, holds: Number.isInteger };
const textUpTo = (length) => ({ usual: '', holds: (value) => typeof value === 'string' && value.length <= length });
const text = textUpTo(4000);  // the longest that can be written is a message in a chat, translated
const file = textUpTo(1 << 20);
const truth = { usual: false, holds: (value) => typeof value === 'boolean' };

const isObject = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
// Members may be missing, or be more than the form names.
const fits = (value, form) => {
    if (form.holds) return form.holds(value);
    if (Array.isArray(form)) return Array.isArray(value) && value.every((one) => fits(one, form[0]));
    return isObject(value) && Object.entries(form).every(([name, part]) => value[name] === undefined || fits(value[name], part));
};

// A name means the same in all messages.
const message = {
    accept: int, avatar_id: int, dice: int, eventId: int, floor: int, index: int, leaderboardName: int, leaderboardType: int, level: int,
    max_level_get_from_server: int, page: int, required_level: int, reward_index: int, score: int, scores: int, sequence: int, tryTime: int,
    last_room_message_update_id: long, open: truth,
    avatar_url: text, bind_data: file, bind_id: text, bind_token: text, bind_type: text, data: file, description: text, device_id: text,
    name: text, productId: text, purchaseToken: file, request_uuid: text, room_id: text, room_message_content: text,
    room_message_interact_content: text, room_message_type: text, room_message_uuid: text, room_type: text, save: text, search: text,
    sessionId: text, source_language: text, target_language: text, team_name: text, text, text_translated: text, token: text,
};
const usual = Object.entries(message).map(([name, { usual }]) => [name, usual]);

// The message with all that requests read, or nothing where something isn't what its name says.
export const readMessage = (body) => {
    if (!isSound(body)) return undefined;
    const whole = { ...body };
    for (const [name, value] of usual) whole[name] ??= value;
    return fits(whole, message) ? whole : undefined;
};

// What the server reads of a saved record, also to show it to others.
const record = {
    sequence: int, save: text,
    userData: { displayName: text, country_code: text, avatar_id: int, avatar_url: text, created_date: long },
    gameData: {
        level: int, levelStar: [int], frame: { frameList: [int], listExpirationDate: [long] },
        nameStyleOwned: { usingIndex: int, ownedList: [{ form: int, expiration: long }] },
        productPurchased: [{ transessionId: text }], settledClaims: [{ of: text, edition: text, step: text, date: long }],
    },
    eventData: { independenceStreakData: { eventJoinIndex: int }, pinBallData: { timeStart: long, ball: int, score: int, progress: int } },
};
export const isRecord = (value) => fits(value, record);

// Who runs the server reads what others told it, and says how it answers. Games elsewhere only play.
export const isLocal = (request) => /^(::ffff:)?127\.|^::1$/.test(request.socket.remoteAddress ?? '');

export async function textOf(request) {
    const pieces = [];
    let size = 0;
    for await (const piece of request) {
        pieces.push(piece);
        if ((size += piece.length) > 16 << 20) throw new Error('Too much');
    }
    return Buffer.concat(pieces).toString();
}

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
