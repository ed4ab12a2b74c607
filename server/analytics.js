// Takes the game's analytics records and keeps them, one a line, in analytics.txt of the data folder, in the order in
// which they came; the oldest ones go when they are too many. A record that came before, known by its uuid, is dropped. GET
// of either path gives them all, on this machine.
import fs from 'node:fs';
import path from 'node:path';
import { isLocal, textOf } from './entrance.js';
import { Newest } from './newest.js';

const SINGLE = '/event-log-v2';
const BATCH = '/batch/event-log-v2';

// A record that broke off when the server ended is no record.
const readLine = (line) => {
    try {
        return JSON.parse(line);
    } catch {
        return undefined;
    }
};

export class Analytics {
    records = new Newest();
    known = new Set();
    written = 0;

    constructor(server) {
        this.server = server;
        this.file = path.join(server.folder, 'analytics.txt');
        const lines = fs.existsSync(this.file) ? fs.readFileSync(this.file, 'utf8').split('\n') : [];
        for (const record of lines.map(readLine).filter(Boolean)) this.add(record);
    }

    add(record) {
        this.known.add(record.uuid);
        for (const { name } of this.records.add(record.uuid, record)) this.known.delete(name);
    }

    keep(envelope) {
        const record = { event: envelope.event, ...JSON.parse(envelope.data) };
        if (this.known.has(record.uuid)) return;
        this.add(record);
        this.write(JSON.stringify(record) + '\n');
        this.server.control.note(record.event, record, 'analytics');
    }

    write(line) {
        const isFull = (this.written += line.length) > this.records.room;
        if (isFull) fs.writeFileSync(this.file, this.records.all.map(({ json }) => json + '\n').join(''));
        else fs.appendFileSync(this.file, line);
        if (isFull) this.written = 0;
    }

    // False when the request is for somebody else.
    async answer(request, response) {
        const where = new URL(request.url, 'http://localhost').pathname;
        if (where !== SINGLE && where !== BATCH) return false;
        if (this.server.control.isDown) {
            request.socket.destroy();
            return true;
        }
        const finish = (status, body) => response.writeHead(status, { 'Content-Type': 'application/json' }).end(body);
        if (request.method === 'GET') {
            if (isLocal(request)) finish(200, this.records.list());
            else finish(403, '');
            return true;
        }
        try {
            const body = JSON.parse(await textOf(request));
            if (where === SINGLE) {
                this.keep(body);
                finish(200, 'Request processed successfully.\r\n');
                return true;
            }
            const errors = [];
            for (const envelope of body) {
                try {
                    this.keep(JSON.parse(envelope));
                } catch (error) {
                    errors.push({ exception: error.message, data: envelope });
                }
            }
            finish(200, JSON.stringify({ successCount: body.length - errors.length, failCount: errors.length, errors }));
        } catch (error) {
            finish(400, error.message);
        }
        return true;
    }
}
