// Large records travel as one text: JSON, gzip, Base64.
import { gzipSync, gunzipSync } from 'node:zlib';

export const pack = (value) => gzipSync(JSON.stringify(value)).toString('base64');

export function unpack(text) {
    try {
        return JSON.parse(gunzipSync(Buffer.from(text, 'base64'), { maxOutputLength: 1 << 20 }).toString('utf8'));
    } catch {
        return null;
    }
}
