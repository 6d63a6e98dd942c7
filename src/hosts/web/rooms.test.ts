/*
 * Tests the room client against a real Colyseus server on a local port, and against a fake HTTP
 * request for answers that the server would not give on demand. The test room checks a token,
 * echoes bytes and changes its state when a message comes. Tests can make the server hang at a
 * chosen stage and can count the open sockets. Both are shared by the whole module, so a socket
 * left open by one test would disturb the count in a later one.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type Client, Room, Server, ServerError } from '@colyseus/core';
import { Schema, type } from '@colyseus/schema';
import { WebSocketTransport } from '@colyseus/ws-transport';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { eventually } from '#server/testing/eventually';
import { createRoomOpener } from './rooms';
import { WebHttp } from './WebHttp';

const openRooms = createRoomOpener(new WebHttp());

class TestState extends Schema {
  @type('string') userDataSnapshotMd5 = 'first';
}

class TestRoom extends Room<TestState> {
  static override async onAuth(token: string) {
    await hold('question');
    if (token !== 'ticket') throw new ServerError(4215, 'no ticket');
    return true;
  }

  override onJoin(): Promise<void> {
    return hold('socket');
  }

  override onCreate(): void {
    this.setState(new TestState());
    this.onMessage('*', (client, kind, data: unknown) => {
      // The added 9 shows that the bytes went through the server: 1, 2 comes back as 1, 2, 9.
      const answer = new Uint8Array([...(data as Uint8Array), 9]);
      // Kind 7 is answered with raw bytes and other kinds with an encoded value, so the client has
      // to read both.
      if (kind === 7) client.sendBytes('echo', answer);
      else client.send('echo', answer);
      this.state.userDataSnapshotMd5 = 'second';
    });
  }

  override async onLeave(client: Client, consented?: boolean): Promise<void> {
    // Keeps the seat for 5 seconds after a lost connection. Without this, the token could not be
    // used to reconnect.
    if (!consented) await this.allowReconnection(client, 5);
  }
}

/** Lets tests delay the server's answer to a join request ("question") or to the opening of its socket ("socket"). */
let hold = async (_what: string): Promise<void> => {};
const sockets = new Set<unknown>();

const http = createServer();
// Counts connections at the HTTP server, so that even those the client has given up are seen until
// they close.
http.on('upgrade', (_request, socket) => {
  sockets.add(socket);
  socket.on('close', () => sockets.delete(socket));
});
const server = new Server({ transport: new WebSocketTransport({ server: http }), greet: false });
let url = '';

beforeAll(async () => {
  server.define('single', TestRoom);
  // Port 0 lets the system choose a free port, so the address is known only after this call.
  await server.listen(0);
  url = `ws://localhost:${(http.address() as AddressInfo).port}`;
});
// The argument keeps the process running, which the test runner still needs.
afterAll(() => server.gracefullyShutdown(false));

it('joins a room, exchanges bytes, follows the state, and reconnects after a lost connection', async () => {
  const client = openRooms(url, 'ticket');
  const link = await client.create('single', { type: 1 });
  const states: unknown[] = [];
  const messages: unknown[] = [];
  link.onStateChange((state) => states.push(state));
  link.onMessage((kind, data) => messages.push([kind, ...data]));
  await eventually(() => expect(states[0]).toEqual({ userDataSnapshotMd5: 'first' }));
  link.sendBytes(7, new Uint8Array([1, 2]));
  await eventually(() => expect(messages).toEqual([['echo', 1, 2, 9]]));
  // The server can also encode the bytes with MessagePack.
  link.sendBytes(8, new Uint8Array([3]));
  await eventually(() => expect(messages[1]).toEqual(['echo', 3, 9]));
  await eventually(() => expect(states.at(-1)).toEqual({ userDataSnapshotMd5: 'second' }));
  // A state that was received earlier must not change.
  expect(states[0]).toEqual({ userDataSnapshotMd5: 'first' });
  // A listener that is added later gets the current state at once.
  const late = vi.fn();
  link.onStateChange(late);
  expect(late).toHaveBeenCalledWith({ userDataSnapshotMd5: 'second' });

  // Stands for a lost connection: the server must not take it as a wish to leave, or it would give
  // up the seat.
  link.close(false);
  // Retried, because the server needs a moment to notice that the connection is lost.
  const back = await eventually(() => client.reconnect(link.reconnectionToken));
  // The same room and session show that the old seat was taken up again, not a new one.
  expect([back.id, back.sessionId, back.isOpen]).toEqual([link.id, link.sessionId, true]);
  back.close(true);
  await eventually(() => expect(back.isOpen).toBe(false));
});

it.each(['question', 'socket'])(
  'leaves no connection open if an attempt is cancelled while its %s hangs',
  async (what) => {
    let answer = (): void => {};
    const arrived = new Promise<void>((resolve) => {
      hold = async (waiting) => {
        // Only the chosen stage hangs. The other one passes at once.
        if (waiting !== what) return;
        resolve();
        await new Promise<void>((goOn) => {
          answer = goOn;
        });
      };
    });
    const client = openRooms(url, 'ticket');
    const seat = client.create('single', {});
    // Cancelling before the server has reached the stage would test a different moment.
    await arrived;
    client.cancelJoin();
    // Must come before the answer, so that the next join does not hang too. The late answer then
    // reaches an attempt that is already cancelled.
    hold = async () => {};
    answer();
    await expect(seat).rejects.toThrow();
    const next = await openRooms(url, 'ticket').create('single', {});
    // The one socket belongs to the second client. A socket left by the cancelled attempt would
    // make two. Retried, because closing takes a moment.
    await eventually(() => expect(sockets.size).toBe(1));
    next.close(true);
  },
);

it("rejects with the server's reason if joining is refused", async () => {
  await expect(openRooms(url, 'wrong').create('single', {})).rejects.toMatchObject({
    code: 4215,
    message: 'no ticket',
  });
});

it.each([
  [
    { status: 406, text: '{"code":4403,"error":"a session is open"}' },
    { code: 4403, message: 'a session is open' },
  ],
  [{ status: 503, text: '' }, { message: expect.stringContaining('503') as string }],
])('rejects if the server answers the join request with %o', async ({ status, text }, reason) => {
  // The first case has a reason in its body, which must become the code and message of the error.
  // The second has an empty body, so the message must name the status instead.
  const reply = Promise.resolve({ status, bytes: new TextEncoder().encode(text) });
  const client = createRoomOpener({ post: () => ({ reply, abort: () => {} }) })(url);
  await expect(client.create('single', {})).rejects.toMatchObject(reason);
});
