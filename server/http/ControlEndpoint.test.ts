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
let port = 0;

beforeAll(async () => {
  await server.start();
  port = await controls.start();
});
afterAll(async () => {
  controls.stop();
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** fetch would not let a test name another host. */
function post(path: string, body: string, headers: Record<string, string> = {}): Promise<number | undefined> {
  return new Promise((resolve, reject) => {
    const call = request({ port, path, method: 'POST', headers, host: '127.0.0.1' }, (response) => {
      response.resume();
      resolve(response.statusCode);
    });
    call.on('error', reject).end(body);
  });
}

test('switches work from this machine and from no foreign page', async () => {
  const before = server.world.clock.now();
  expect(await post('/forwardClock', '[100]', { origin: 'http://evil.example' })).toBe(403);
  expect(await post('/forwardClock', '[100]', { host: 'evil.example' })).toBe(403);
  expect(await post('/constructor', '[]')).toBe(404);
  expect(await post('/forwardClock', '[-5]')).toBe(400);
  expect(server.world.clock.now() - before).toBeLessThan(50);
  expect(await post('/forwardClock', '[100]', { origin: 'http://localhost:5173' })).toBe(200);
  expect(server.world.clock.now() - before).toBeGreaterThanOrEqual(100);
  await server.restart();
  expect(server.world.clock.now() - before).toBeGreaterThanOrEqual(100);
});

test('the test panel of the game deletes its account', async () => {
  const { uid } = server.accounts.create();
  expect(await post(`/ormel/delAccount?uid=${uid}`, '')).toBe(200);
  expect(server.accounts.find(uid)).toBeUndefined();
});

test('the page lists the switches', async () => {
  const page = await (await fetch(`http://127.0.0.1:${port}/`)).text();
  expect(page).toContain('action="loseNextAnswer"');
});
