// Takes the game's analytics records and keeps them, one a line, in analytics.txt of the data folder, in the order in
// which they came. A record that came before, known by its uuid, is dropped. GET of either path gives them all.
import fs from 'node:fs';
import path from 'node:path';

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
    constructor(server) {
        this.server = server;
        this.file = path.join(server.folder, 'analytics.txt');
        const lines = fs.existsSync(this.file) ? fs.readFileSync(this.file, 'utf8').split('\n') : [];
        this.records = lines.map(readLine).filter(Boolean);
        this.known = new Set(this.records.map((record) => record.uuid));
    }

    keep(envelope) {
        const record = { event: envelope.event, ...JSON.parse(envelope.data) };
        if (this.known.has(record.uuid)) return;
        this.known.add(record.uuid);
        this.records.push(record);
        fs.appendFileSync(this.file, JSON.stringify(record) + '\n');
        this.server.control.note(record.event, record, 'analytics');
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
            finish(200, JSON.stringify(this.records));
            return true;
        }
        let text = '';
        request.setEncoding('utf8');
        for await (const piece of request) text += piece;
        try {
            const body = JSON.parse(text);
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
