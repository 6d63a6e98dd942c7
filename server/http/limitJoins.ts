import type { IncomingMessage, Server, ServerResponse } from 'node:http';

/** A normal login request is far smaller. */
const MAX_LOGIN_BYTES = 64 * 1024;

/**
 * Refuses large login requests while they arrive, because the Colyseus library would read them into memory completely.
 */
export function limitJoins(http: Server): void {
  http.prependListener('request', (request: IncomingMessage, response: ServerResponse) => {
    if (!request.url?.includes('/matchmake')) return;
    let size = 0;
    request.on('data', (piece: Buffer) => {
      size += piece.length;
      if (size <= MAX_LOGIN_BYTES || response.headersSent) return;
      request.removeAllListeners('end');
      request.removeAllListeners('data');
      request.pause();
      response.writeHead(413, { Connection: 'close', 'Access-Control-Allow-Origin': '*' }).end();
    });
  });
}
