import { randomUUID } from 'node:crypto';
import { isLocal, readMessage } from './entrance.js';
import { Refusal, refuse } from './refusal.js';

const closesSession = 'f_sc_close_session';
const acknowledgement = 'cs_sc_response';

// One connection of a game, with the session on it.
export class Link {
    constructor(server, socket) {
        this.server = server;
        this.socket = socket;
        this.sequence = 0;
        this.player = null;
        this.sessionId = '';
        this.late = new Set();  // messages that are still held back
        socket.onAny((event, ...rest) => this.hear(event, ...rest).catch((error) => console.error(`${event}: ${error.stack}`)));
        socket.on('disconnect', () => server.links.delete(this));
    }

    async hear(event, body, time, confirm) {
        if (typeof confirm !== 'function') return this.arrive(event, body ?? {});
        // A fast run: its clock is ahead, and it waits until all is said. Games elsewhere don't move everybody's time.
        if (isLocal(this.socket.request)) this.server.keepUpWith(time);
        try {
            await this.arrive(event, body ?? {});
            while (this.late.size) await Promise.all(this.late);
        } finally {
            this.server.post(confirm);
        }
    }

    // A game's own confirmations always arrive.
    async arrive(event, body) {
        const receive = () => this.receive(event, body);
        await (event === acknowledgement ? receive() : this.server.control.wayOf(event)(receive));
    }

    send(event, body = {}) {
        this.deliver(this.server.control.wayOf(event, '*'), () => this.server.post(() => {
            this.socket.emit(event, { _id: null, r: 0, ...body, seq: ++this.sequence });
        }));
    }
    deliver(way, act) {
        const late = way(act).finally(() => this.late.delete(late));
        this.late.add(late);
    }

    // Asks the game to confirm; it answers with the same _id.
    sendWithAcknowledgement(event, body = {}) {
        const _id = randomUUID();
        this.send(event, { ...body, _id, r: 2 });
        return _id;
    }

    close(reason = 0) {
        this.send(closesSession, { reason });
    }

    async receive(event, body) {
        if (typeof body !== 'object' || body === null) return;
        const request = event === acknowledgement ? body : readMessage(body);
        if (!request) return console.error(`${event}: not a message of the game`);
        this.server.control.note(event, body);
        if (event === 'f_cs_init_session') {
            this.sessionId = request.sessionId;
            this.sequence = 0;
            this.player = null;
            return this.send('f_sc_init_session', { state: 0 });
        }
        if (event === 'f_ping') return this.send('f_pong');
        if (event === acknowledgement) {
            if (this.player) for (const feature of this.server.features) feature.confirmed?.(this.context(), body._id);
            return;
        }

        const way = this.server.control.wayOf(`answer to ${event}`);
        const send = (name, answer) => this.deliver(way, () => this.send(name, answer));
        const reply = (answer) => {
            if (body._id) send(acknowledgement, { success: true, message: '', code: '', ...answer, _id: body._id });
        };
        if (body.r === 1) reply();
        const answer = await this.answer(event, request, send);
        if (body.r === 2) reply(answer);
        if (event === 'cs_login' && this.player) for (const feature of this.server.features) feature.welcome?.(this.context());
        this.server.store.saveSoon();
    }

    async answer(event, body, send) {
        const handlers = this.server.requests[event];
        if (!handlers) return refuse(`The server does not know ${event}`);
        if (!this.player && event !== 'cs_login') return refuse('Not logged in');
        try {
            let answer;
            for (const handler of handlers) {
                answer = { ...answer, ...await handler({ ...this.context(), send }, body) };
                if (answer.success === false) break;
            }
            return answer;
        } catch (error) {
            if (error instanceof Refusal) return refuse(error.message);
            console.error(`${event}: ${error.stack}`);
            return refuse('The server failed');
        }
    }

    context() {
        return {
            link: this,
            player: this.player,
            server: this.server,
            send: (event, body) => this.send(event, body),
            now: this.server.now(),
        };
    }
}
