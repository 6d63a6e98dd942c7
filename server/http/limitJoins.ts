import type { IncomingMessage, Server, ServerResponse } from 'node:http';

/** Far more than the options of any join. */
const MOST = 64 * 1024;

/** The room library would read a request of any size into memory: what is too large is refused on the way. */
export function limitJoins(http: Server): void {
  http.prependListener('request', (request: IncomingMessage, response: ServerResponse) => {
    if (!request.url?.includes('/matchmake')) return;
    let size = 0;
    request.on('data', (piece: Buffer) => {
      size += piece.length;
      if (size <= MOST || response.headersSent) return;
      request.removeAllListeners('end');
      request.removeAllListeners('data');
      request.pause();
      response.writeHead(413, { Connection: 'close', 'Access-Control-Allow-Origin': '*' }).end();
    });
  });
}
