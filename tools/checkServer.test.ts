import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { expect, test } from 'vitest';
import { checkServer } from './checkServer.mjs';

/** Starts a server on a free port, and returns its address and a function that stops it. */
async function openServer() {
  const server = createServer().listen(0, 'localhost');
  await once(server, 'listening');
  return { address: `http://localhost:${(server.address() as AddressInfo).port}`, stop: () => server.close() };
}

test('accepts a running server until it is stopped, and refuses options that change the local one', async () => {
  const { address, stop } = await openServer();
  await checkServer({ server: address, live: true });
  await expect(checkServer({ server: address, level: '8' })).rejects.toThrow('--level');
  await expect(checkServer({ server: address, phone: true })).rejects.toThrow('Phones cannot reach');
  stop();
  await expect(checkServer({ server: address })).rejects.toThrow('Start it first');
});

test.each(['localhost:3000', 'ws://localhost:3000', 'http://localhost:3000/api', true])(
  'refuses "%s" as the address of a server',
  (server) => expect(checkServer({ server })).rejects.toThrow('must be an address such as'),
);
