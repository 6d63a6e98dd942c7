/*
 * Runs a real `GameServer` on a temporary data folder and talks to it as a client without the
 * Colyseus library would. A POST creates a room and yields a session id, with which a plain
 * WebSocket then joins under `frames=base64`. Each frame must be a text, and the first byte of its
 * decoded content is collected. The promise resolves only when a state message comes, so a server
 * that sends none ends in the timeout of the test.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import WebSocket from 'ws';
import { pbVersion } from '#schema/apiMsg';
import { GameServer } from '../GameServer';

/** The first byte of a Colyseus message is its type. */
const JOINED = 10;
const STATE = 14;

let folder: string;
let server: GameServer;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'text-transport-'));
  server = new GameServer({ dataFolder: folder });
  await server.start();
});
afterEach(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

it('carries all messages as Base64 texts if the address asks for it', async () => {
  const { address } = server;
  const options = { type: 2, data: {}, vPb: pbVersion, os: 'test' };
  const reply = await fetch(`http://${address}/matchmake/create/SingleRoom`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(options),
  });
  const { room, sessionId } = (await reply.json()) as {
    readonly room: { readonly processId: string; readonly roomId: string };
    readonly sessionId: string;
  };
  const place = `${room.processId}/${room.roomId}`;
  const socket = new WebSocket(`ws://${address}/${place}?sessionId=${sessionId}&frames=base64`);
  const kinds: (number | undefined)[] = [];
  await new Promise<void>((resolve) => {
    socket.on('message', (data: Buffer, isBinary: boolean) => {
      expect(isBinary).toBe(false);
      const [kind] = Buffer.from(data.toString(), 'base64');
      kinds.push(kind);
      // The server sends the state after the client has confirmed the join.
      if (kind === JOINED) socket.send(Buffer.of(JOINED).toString('base64'));
      if (kind === STATE) resolve();
    });
  });
  socket.close();
  // More messages can arrive before the socket is closed, so only the first two are compared.
  expect(kinds.slice(0, 2)).toEqual([JOINED, STATE]);
});
