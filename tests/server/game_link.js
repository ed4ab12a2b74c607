// Games as the server sees them.
import { createRequire } from 'node:module';

const WebSocket = createRequire(new URL('../../server/main.js', import.meta.url))('ws');

// A game's connection: say() sends, with an id as a fast run does, heard() waits for an event, gone for its end.
export const connect = (port, options) => new Promise((done, failed) => {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/talmo_puzzle/?EIO=4&transport=websocket`, options);
    const events = [], waiting = [];
    const settle = () => {
        for (const wait of [...waiting]) {
            const at = events.findIndex(([name]) => name === wait.name);
            if (at >= 0) waiting.splice(waiting.indexOf(wait), 1), wait.tell(events.splice(at, 1)[0][1]);
        }
    };
    const game = {
        say: (event, json, id = '') => socket.send(`42${id}[${JSON.stringify(event)},${typeof json === 'string' ? json : JSON.stringify(json)}]`),
        heard: (name) => new Promise((tell) => { waiting.push({ name, tell }); settle(); }),
        leave: () => socket.close(),
        gone: new Promise((done) => socket.on('close', done)),
    };
    socket.on('error', failed);
    socket.on('message', (data) => {
        const text = data.toString();
        if (text[0] === '0') socket.send('40');
        else if (text.startsWith('40')) done(game);
        else if (text === '2') socket.send('3');
        else if (text.startsWith('42')) events.push(JSON.parse(text.slice(2))), settle();
    });
});

export const enter = async (port, login) => {
    const game = await connect(port);
    game.say('f_cs_init_session', { sessionId: 'x' });
    game.say('cs_login', login);
    return game;
};
