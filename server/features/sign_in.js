// The stand-in for the social network that players sign in with. A game asks GET /sign_in?device=ID on the server's port for
//
//     { profile: { id, name, picture: { data: { url } } }, token }      or { error }
//
// and sends the token with "cs_bind_data" as bind_token. The token is "ID.END.SIGNATURE", which only this server can make: a
// HMAC of type, id and end. So nobody can bind a profile by its id alone. It holds for an hour.
//
// "share sign_in" says how it answers from now on: { answer, profile, name }, where answer is one of succeed, refuse and silent.
// Without a profile each device has its own one; two devices sign in as the same person when the script names it.
import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

const hour = 60 * 60_000;
const type = 'facebook';

const keyOf = ({ store }) => (store.data.signInKey ??= randomBytes(32).toString('hex'));
const signatureOf = (server, type, id, end) => createHmac('sha256', keyOf(server)).update(JSON.stringify([type, id, String(end)])).digest('hex');

export const isSigned = (server, type, id, token) => {
    const [signed, end, signature] = String(token ?? '').split('.');
    const expected = Buffer.from(signatureOf(server, type, id, end));
    const given = Buffer.from(signature ?? '');
    return signed === id && Number(end) > server.now() && given.length === expected.length && timingSafeEqual(given, expected);
};

let server;
export const setUp = (its) => { server = its; };

export const pages = {
    '/sign_in'(query) {
        const { answer = 'succeed', profile, name = 'Robin' } = server.store.shared('sign_in');
        if (answer === 'silent') return new Promise(() => {});
        const device = query?.get('device');
        if (answer === 'refuse' || !device) return { error: 'Not signed in' };
        const id = createHash('sha256').update(String(profile ?? device)).digest('hex').slice(0, 16);
        const end = server.now() + hour;
        server.store.saveSoon();
        return { profile: { id, name, picture: { data: { url: '' } } }, token: `${id}.${end}.${signatureOf(server, type, id, end)}` };
    },
};
