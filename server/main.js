// The game's server for play and tests on one machine:
//   node server/main.js [--port 11102] [--udp-port 11103] [--host 127.0.0.1] [--data FOLDER] [--with-parent]
// With --with-parent it ends when its standard input is closed, that is, with the program that started it, and
// the last game has left.
// Port 0 takes a free one. The first line of output names what it listens on.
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

const server = new GameServer({ folder: options.data });

async function stop() {
    await server.stop();
    process.exit(0);
}
process.on('SIGTERM', stop);
// Ctrl+C in a terminal reaches the game too, whose end is what counts.
process.on('SIGINT', () => options['with-parent'] || stop());
if (options['with-parent']) {
    const stopWhenLeft = () => (server.links.size === 0 ? stop() : setTimeout(stopWhenLeft, 50));
    process.stdin.on('end', stopWhenLeft).on('error', stopWhenLeft).resume();
}

try {
    const ports = await server.start({
        host: options.host,
        port: Number(options.port),
        udpPort: Number(options['udp-port']),
    });
    console.log(`Talmo server on ${options.host} port ${ports.port} udp ${ports.udpPort}`);
} catch (error) {
    console.error(error.code === 'EADDRINUSE' ? `Port in use: ${error.port}` : error);
    process.exit(error.code === 'EADDRINUSE' ? 3 : 1);
}
