// The configuration gateway for play and tests. The game server carries it on its own port; it also runs alone:
//   node server/gateway.js [--port 11101] [--host 127.0.0.1] [--set KEY=VALUE]... [--with-parent]
// The first line of output names the port. PUT the path of the question with {"configs": {...}, ...} to change
// what it answers; members that are left out stay. GET gives the last question of a game. Both are for this machine alone.
// Alone, it ends at a DELETE.
import http from 'node:http';
import { parseArgs } from 'node:util';
import { pathToFileURL } from 'node:url';
import { guarded, isLocal, textOf } from './entrance.js';

const PATH = '/kapigateway/abtestingservice/sdk-request/get-config';

export class Gateway {
    // What every game gets: the running test, the keys under test, campaign flags and the values by key.
    response = { runningAbTesting: '', abTestingFields: [], campaignMeta: {}, configs: {} };
    lastRequest = null;

    // False when the request is for somebody else.
    async answer(request, response) {
        if (new URL(request.url, 'http://localhost').pathname !== PATH) return false;
        const finish = (status, body) =>
            response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body));
        try {
            if (request.method !== 'POST' && !isLocal(request)) return finish(403, {});
            const body = JSON.parse(await textOf(request) || '{}');
            if (request.method === 'PUT') Object.assign(this.response, body);
            if (request.method === 'POST') this.lastRequest = body;
            finish(200, request.method === 'GET' ? this.lastRequest : this.response);
        } catch (error) {
            finish(400, { error: error.message });
        }
        return true;
    }
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
    const { values: options } = parseArgs({
        options: {
            port: { type: 'string', default: '11101' },
            host: { type: 'string', default: '127.0.0.1' },
            set: { type: 'string', multiple: true, default: [] },
            'with-parent': { type: 'boolean', default: false },
        },
    });
    const gateway = new Gateway();
    for (const setting of options.set) {
        const [, key, value] = setting.match(/^(\w+)=(.*)$/s) ?? [];
        if (!key) throw new Error(`Not KEY=VALUE: ${setting}`);
        gateway.response.configs[key] = value;
    }
    const server = http.createServer(guarded(async (request, response) => {
        if (request.method === 'DELETE' && isLocal(request)) process.exit(0);
        if (!await gateway.answer(request, response)) response.writeHead(404).end();
    }));
    server.listen(Number(options.port), options.host, () => console.log(server.address().port));
    if (options['with-parent']) process.stdin.on('end', () => process.exit(0)).resume();
}
