// The store that takes the money, on a port of its own. It signs each receipt and reports a purchase at every start of
// the game until the game has confirmed it. "share store" says how it answers from now on: { answer } is one of
//
//   pay       at once                        decline   the card is refused
//   late      after `seconds`                never     paid, but the answer gets lost; the game asks again
//   twice     the same receipt two times     restart   paid, but reported only at the next start
//   unsigned  paid, with a receipt of an unknown key; the next start reports it rightly
import http from 'node:http';
import { guarded } from '../entrance.js';
import { createPrivateKey, createPublicKey, generateKeyPairSync, randomUUID, sign } from 'node:crypto';

const settings = (server) => ({ answer: 'pay', seconds: 5, ...server.store.shared('store') });

// An id ends in its price: "coin_pack_2_99".
const priceOf = (id) => Number(id.match(/(\d+)[_.](\d\d)$/)?.slice(1).join('.') ?? 0);

class Store {
    constructor(server) {
        this.server = server;
        server.store.data.storeKey ??= generateKeyPairSync('ed25519').privateKey.export({ type: 'pkcs8', format: 'pem' });
        this.key = createPrivateKey(server.store.data.storeKey);
        this.purchases = server.store.data.purchases ??= [];  // { device, productId, note, transactionId, time, isConfirmed }
    }

    get publicKey() {
        return createPublicKey(this.key).export({ type: 'spki', format: 'der' }).subarray(-32).toString('base64');
    }

    receipt({ productId, note, transactionId, time, isConfirmed }, key = this.key) {
        const json = JSON.stringify({
            orderId: transactionId, packageName: 'talmo', productId, purchaseTime: time, purchaseState: 0,
            purchaseToken: transactionId, quantity: 1, acknowledged: isConfirmed, note,
        });
        const signature = sign(null, Buffer.from(json), key).toString('base64');
        const Payload = JSON.stringify({ json, signature, skuDetails: '' });
        return JSON.stringify({ Payload, Store: 'stand-in', TransactionID: transactionId });
    }

    open({ device, products }) {
        const mine = this.purchases.filter((purchase) => purchase.device === device);
        return {
            products: products.filter(priceOf).map((id) => ({
                id, price: priceOf(id), localizedPrice: `${priceOf(id)}$`, currency: 'USD',
                isOwned: id.startsWith('remove_ads') && mine.some((purchase) => purchase.productId === id),
            })),
            receipts: mine.filter((purchase) => !purchase.isConfirmed).map((purchase) => this.receipt(purchase)),
        };
    }

    async buy({ device, productId, note }) {
        const { answer, seconds } = settings(this.server);
        if (answer === 'decline') return { failed: 'PaymentDeclined' };
        const purchase = { device, productId, note, transactionId: randomUUID(), time: this.server.now(), isConfirmed: false };
        this.purchases.push(purchase);
        this.server.store.save();  // whoever has paid has paid
        if (answer === 'never') return null;
        if (answer === 'restart') return { deferred: true };
        if (answer === 'late') await new Promise((done) => setTimeout(done, seconds * 1000));
        if (answer === 'unsigned') return { receipts: [this.receipt(purchase, generateKeyPairSync('ed25519').privateKey)] };
        return { receipts: Array(answer === 'twice' ? 2 : 1).fill(this.receipt(purchase)) };
    }

    confirm({ device, transactionId }) {
        const purchase = this.purchases.find((one) => one.device === device && one.transactionId === transactionId);
        if (purchase) purchase.isConfirmed = true;
        this.server.store.saveSoon();
        return {};
    }

    async answer(request, response) {
        const question = { '/open': this.open, '/buy': this.buy, '/confirm': this.confirm }[request.url];
        let text = '';
        for await (const chunk of request) text += chunk;
        const answer = await question.call(this, JSON.parse(text));
        if (answer) response.end(JSON.stringify(answer));
        else request.socket.destroy();
    }
}

let store;

export const setUp = (server) => {
    store = new Store(server);
    store.http = http.createServer(guarded((request, response) => store.answer(request, response)));
    store.http.listen(0, '127.0.0.1').unref();
};

// Games ask the game server where the store is and how its receipts are signed.
export const pages = {
    '/store': () => ({ port: store.http.address().port, key: store.publicKey }),
};
