// The host of downloadable bundles: /bundles/templates/events/duel.yaml comes from the game's content folder.
// Control makes it slow, or lets downloads fail:
//
//   bundles slow BYTES    a second; 0 ends it
//   bundles cut COUNT     the next downloads break off in the middle
//   bundles fail COUNT    the next downloads are refused
import fs from 'node:fs/promises';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export class Bundles {
    root = fileURLToPath(new URL('../content/', import.meta.url));
    slow = 0;
    cut = 0;
    fail = 0;

    set(what, value) {
        if (!['slow', 'cut', 'fail'].includes(what)) throw new Error(`Not for bundles: ${what}`);
        this[what] = Number(value);
    }

    // False when the request is for somebody else.
    async answer(request, response) {
        const { pathname } = new URL(request.url, 'http://localhost');
        if (!pathname.startsWith('/bundles/') || request.method !== 'GET') return false;
        const file = path.join(this.root, decodeURIComponent(pathname.slice('/bundles/'.length)));
        const isOurs = ['bundles', 'templates'].some((folder) => file.startsWith(path.join(this.root, folder) + path.sep));
        const data = isOurs && await fs.readFile(file).catch(() => null);
        if (!data) response.writeHead(404).end();
        else if (this.fail > 0 && this.fail--) response.writeHead(503).end();
        else await this.send(data, response);
        return true;
    }

    async send(data, response) {
        const end = this.cut > 0 && this.cut-- ? data.length >> 1 : data.length;
        response.writeHead(200, { 'Content-Length': data.length });
        for (let at = 0; at < end && !response.destroyed;) {
            const next = this.slow > 0 ? Math.min(end, at + Math.ceil(this.slow / 20)) : end;
            response.write(data.subarray(at, next));
            at = next;
            if (this.slow > 0) await new Promise((done) => setTimeout(done, 50));
        }
        if (end < data.length) setTimeout(() => response.destroy(), 20);
        else response.end();
    }
}
