// Translations: the server hands each sentence to a game that is online, takes the answer from that game only, and gives
// it to who asked. The page is the host that the games ask; it knows what the people of this world say.
import { randomUUID } from 'node:crypto';
import { refuse } from '../refusal.js';
import { languages, phrases } from '../world/phrases.js';

const patience = 4000;
const jobs = new Map();  // by the uuid that the worker got

function handOut(server, job) {
    const games = [...server.links].filter((link) => link.player && !job.tried.has(link));
    const worker = games[Math.floor(Math.random() * games.length)];
    if (!worker) return;
    job.tried.add(worker);
    const uuid = randomUUID();
    jobs.set(uuid, { ...job, worker });
    worker.send('sc_translate_req', { request_uuid: uuid, text: job.text, target_language: job.target, source_language: job.source });
    setTimeout(() => jobs.delete(uuid) && handOut(server, job), patience).unref();
}

export const requests = {
    cs_translate_req({ server, link }, { request_uuid, text, source_language: source, target_language: target }) {
        handOut(server, { asker: link, request: request_uuid, text, source, target, tried: new Set() });
    },
    cs_translate_rsp({ link }, { request_uuid, text_translated, source_language }) {
        const job = jobs.get(request_uuid);
        if (job?.worker !== link) return refuse('Nobody asked for this');
        jobs.delete(request_uuid);
        job.asker.send('sc_translate_rsp', {
            request_uuid: job.request, text_original: job.text, text_translated, source_language: source_language ?? '', target_language: job.target,
        });
    },
};

// One entry a sentence, as such hosts answer; what it doesn't know comes back as it was.
function translate(query) {
    const to = Math.max(0, languages.indexOf(query.get('tl')));
    let source = query.get('sl');
    const pieces = [];
    for (let rest = query.get('q') ?? ''; rest;) {
        const known = phrases.flat().find((phrase) => rest.startsWith(phrase));
        const piece = known ?? rest.match(/^\s+|^.+?(?:[.!?]+|$)/s)[0];
        const phrase = known && phrases.find((all) => all.includes(known));
        if (phrase && source === 'auto') source = languages[phrase.indexOf(known)];
        pieces.push([phrase ? phrase[to] : piece, piece, null, null, 1]);
        rest = rest.slice(piece.length);
    }
    return [pieces, null, source, null, null, null, 1, [], [[source], null, [1], [source]]];
}

export const pages = { '/translate_a/single': translate };
