// The game's server for play and tests on one machine:
//   node server/main.js [--port 11102] [--udp-port 11103] [--host 127.0.0.1] [--data FOLDER] [--with-parent]
// With --with-parent it ends when its standard input is closed, that is, with the program that started it, and
// the last game has left.
// Port 0 takes a free one. The first line of output names what it listens on.
import net from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { parseArgs } from 'node:util';
import { fileURLToPath } from 'node:url';
import { GameServer } from './game_server.js';

const { values: options } = parseArgs({
    options: {
        port: { type: 'string', default: '11102' },
        'udp-port': { type: 'string', default: '11103' },
        host: { type: 'string', default: '127.0.0.1' },
        data: { type: 'string', default: fileURLToPath(new URL('./data', import.meta.url)) },
        'with-parent': { type: 'boolean', default: false },
    },
});

const { host } = options;
const port = Number(options.port);
const udpPort = Number(options['udp-port']);
const greet = (ports) => console.log(`Talmo server on ${host} port ${ports.port} udp ${ports.udpPort}`);
let server;

async function stop() {
    await server?.stop();
    process.exit(0);
}
process.on('SIGTERM', stop);
// Ctrl+C in a terminal reaches the game too, whose end is what counts.
process.on('SIGINT', () => options['with-parent'] || stop());
if (options['with-parent']) {
    const stopWhenLeft = () => (server?.links.size ? setTimeout(stopWhenLeft, 50) : stop());
    process.stdin.on('end', stopWhenLeft).on('error', stopWhenLeft).resume();
}

const isFree = () => new Promise((answer) => {
    const probe = net.createServer();
    probe.once('error', () => answer(false)).listen(port, host, () => probe.close(() => answer(true)));
});

// The server of another game serves this one too. When that has ended this one takes its place, and only then reads
// the accounts.
async function awaitTurn() {
    if (await isFree()) return;
    greet({ port, udpPort });
    do await pause(200); while (!await isFree());
}

async function start() {
    if (options['with-parent']) await awaitTurn();
    const next = new GameServer({ folder: options.data });
    const ports = await next.start({ host, port, udpPort });
    server = next;
    greet(ports);
}

try {
    await start().catch((error) => {  // a third game may have been faster
        if (error.code !== 'EADDRINUSE' || !options['with-parent']) throw error;
        return start();
    });
} catch (error) {
    console.error(error.code === 'EADDRINUSE' ? `Port in use: ${error.port}` : error);
    process.exit(error.code === 'EADDRINUSE' ? 3 : 1);
}
