import type { IncomingMessage, ServerResponse } from 'node:http';
import { encode } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import type { Faults } from '../Faults';
import type { RequestProcessor } from '../RequestProcessor';

export const MAX_MESSAGE = 2 * 1024 * 1024;
const PATHS: readonly string[] = ['/ormel/api/msg', '/api'];

/** Receives the same messages as the server room, but as a form over HTTP. The response is in Base64. */
export class GameEndpoint {
  constructor(
    private readonly requestProcessor: RequestProcessor,
    private readonly faults: Faults,
  ) {}

  async handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    // The game may come from another origin. That is safe, because no cookies are used.
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Allow-Headers', 'Content-Type');
    if (request.method === 'OPTIONS') return end(response, 204);
    if (!PATHS.includes(pathOf(request))) return end(response, 404, 'Not found');
    if (request.method !== 'POST') return end(response, 405, 'Only POST');
    const form = await readText(request);
    if (form === undefined) return end(response, 413, 'The message is too large');
    const bytes = Buffer.from(new URLSearchParams(form).get('data') ?? '', 'base64');
    const { mid, message } = await this.requestProcessor.process(bytes);
    this.faults.sendResponse(mid, () =>
      end(response, 200, Buffer.from(encode(NsMessageSchema, message)).toString('base64')),
    );
  }
}

/** Returns the path. `new URL` cannot be used, because it throws for paths such as "//". */
export function pathOf({ url = '/' }: IncomingMessage): string {
  return url.split('?', 1)[0] ?? '/';
}

export function end(response: ServerResponse, status: number, text = ''): void {
  response.statusCode = status;
  response.end(text);
}

/** Returns the body of a request. undefined if the body is too large. */
export async function readText(request: IncomingMessage): Promise<string | undefined> {
  const pieces: Buffer[] = [];
  let size = 0;
  for await (const piece of request as AsyncIterable<Buffer>) {
    size += piece.length;
    if (size > MAX_MESSAGE * 2) return undefined;
    pieces.push(piece);
  }
  return Buffer.concat(pieces).toString('utf8');
}
