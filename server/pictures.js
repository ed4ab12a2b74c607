// The host of players' pictures: /pictures/avatars/1001.jpg comes from pictures/avatars/ in the data folder.
import fs from 'node:fs';
import path from 'node:path';

export class Pictures {
    constructor(folder) {
        this.folder = path.join(folder, 'pictures');
    }

    // False when the request is for somebody else.
    answer(request, response) {
        const [, name] = request.url.match(/^\/pictures\/([\w/-]+\.(?:jpg|png))$/) ?? [];
        if (!name || request.method !== 'GET') return false;
        fs.readFile(path.join(this.folder, name), (error, data) => response.writeHead(error ? 404 : 200).end(data));
        return true;
    }
}
