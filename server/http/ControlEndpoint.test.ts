/*
 * Runs a real game server with its control endpoint on a local port and calls the controls over
 * HTTP. The tests share one server, its clock and the address that `beforeAll` fills in, whose
 * path is the secret word. They check which calls are refused, that permitted calls take effect,
 * and what the page shows.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { GameServer } from '../GameServer';
import { ControlEndpoint } from './ControlEndpoint';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder });
const controls = new ControlEndpoint(server);
let address = '';

beforeAll(async () => {
  await server.start();
  address = await controls.start();
});
afterAll(async () => {
  controls.stop();
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Sends a POST request and returns the status. `fetch` cannot be used, because it cannot set the Host header. */
function post(path: string, body: string, headers: Record<string, string> = {}): Promise<number | undefined> {
  return new Promise((resolve, reject) => {
    const call = request(new URL(path, address), { method: 'POST', headers }, (response) => {
      // The body is not needed, but it must be consumed so that the response can end.
      response.resume();
      resolve(response.statusCode);
    });
    call.on('error', reject).end(body);
  });
}

test('runs controls for this machine, but not for foreign web pages', async () => {
  const { pathname: page } = new URL(address);
  const before = server.world.clock.now();
  expect(await post(`${page}/forwardClock`, '[100]', { origin: 'http://evil.example' })).toBe(403);
  expect(await post(`${page}/forwardClock`, '[100]', { host: 'evil.example' })).toBe(403);
  // Plain objects inherit `constructor`, so this gives 404 only if the lookup is limited to the
  // object's own keys.
  expect(await post(`${page}/constructor`, '[]')).toBe(404);
  expect(await post(`${page}/forwardClock`, '[-5]')).toBe(400);
  // Real time passes during the calls, so the limit is 50 instead of 0. That is still below the
  // 100 that an accepted call would add.
  expect(server.world.clock.now() - before).toBeLessThan(50);
  expect(await post(`${page}/forwardClock`, '[100]', { origin: 'http://localhost:5173' })).toBe(200);
  expect(server.world.clock.now() - before).toBeGreaterThanOrEqual(100);
  // The forwarded time must outlast a restart.
  await server.restart();
  expect(server.world.clock.now() - before).toBeGreaterThanOrEqual(100);
});

test('deletes the account for the test panel of the game', async () => {
  const { uid } = server.accounts.create();
  // With an empty body, the endpoint takes the arguments from the uid in the address.
  expect(await post(`${new URL(address).pathname}/delAccount?uid=${uid}`, '')).toBe(200);
  expect(server.accounts.find(uid)).toBeUndefined();
});

test('lists the controls with the secret word that their calls need', async () => {
  const response = await fetch(new URL('/', address), { headers: { origin: 'http://localhost:9999' } });
  expect(await response.text()).toContain(`action="${new URL(address).pathname}/loseNextResponse"`);
  // Without this header, other pages in the browser cannot read the page.
  expect(response.headers.has('Access-Control-Allow-Origin')).toBe(false);
  // A local origin is not enough: this path lacks the secret word.
  expect(await post('/forwardClock', '[100]', { origin: 'http://localhost:9999' })).toBe(403);
});
