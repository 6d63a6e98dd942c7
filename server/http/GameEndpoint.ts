import type { IncomingMessage, ServerResponse } from 'node:http';
import { encode } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import type { Faults } from '../Faults';
import type { MessageDesk } from '../MessageDesk';

export const MAX_MESSAGE = 2 * 1024 * 1024;
const PATHS: readonly string[] = ['/ormel/api/msg', '/api'];

/** The way of clients without a room: the same messages as a form post, answered in Base64. */
export class GameEndpoint {
  constructor(
    private readonly messages: MessageDesk,
    private readonly faults: Faults,
  ) {}

  async handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    // Games are served from elsewhere, and no cookie ever counts here.
    response.setHeader('Access-Control-Allow-Origin', '*');
    response.setHeader('Access-Control-Allow-Headers', 'Content-Type');
    if (request.method === 'OPTIONS') return end(response, 204);
    if (!PATHS.includes(pathOf(request))) return end(response, 404, 'Not found');
    if (request.method !== 'POST') return end(response, 405, 'Only POST');
    const form = await readText(request);
    if (form === undefined) return end(response, 413, 'The message is too large');
    const bytes = Buffer.from(new URLSearchParams(form).get('data') ?? '', 'base64');
    const { mid, message } = await this.messages.answer(bytes);
    this.faults.answer(mid, () => end(response, 200, Buffer.from(encode(NsMessageSchema, message)).toString('base64')));
  }
}

/** Not every path that a client sends makes an address: "//" does not. */
export function pathOf({ url = '/' }: IncomingMessage): string {
  return url.split('?', 1)[0] ?? '/';
}

export function end(response: ServerResponse, status: number, text = ''): void {
  response.statusCode = status;
  response.end(text);
}

/** Nothing when there is more of it than any message has. */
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
