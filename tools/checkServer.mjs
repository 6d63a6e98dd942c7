// Checks the option `--server`. `npm start` uses this before any package is installed.
import { once } from 'node:events';
import { connect } from 'node:net';

/** Options that can be combined with `--server`. All others change the local game server. */
const PAGE_OPTIONS = ['server', 'phone', 'live', 'data', 'size', 'ratio', 'source', 'webgl1', 'shots', 'slow'];
const LOCAL_HOSTS = ['localhost', '127.0.0.1', '[::1]'];

/** `options` are the parsed options of the command. Does nothing without `--server`. */
export async function checkServer(options) {
  const { server, phone } = options;
  if (server === undefined) return;
  const local = Object.keys(options).find((name) => options[name] && !PAGE_OPTIONS.includes(name));
  if (local) throw new Error(`--${local} changes the local game server, so it cannot be combined with --server.`);
  if (!/^https?:\/\/[^/]+\/?$/.test(server))
    throw new Error(`--server must be an address such as http://localhost:3000, not "${server}".`);
  const url = new URL(server);
  if (phone && LOCAL_HOSTS.includes(url.hostname))
    throw new Error(
      `Phones cannot reach ${server}. Use the address of this computer in your network, such as http://192.168.1.5:3000.`,
    );
  const socket = connect(
    Number(url.port) || (url.protocol === 'https:' ? 443 : 80),
    url.hostname.replace(/[[\]]/g, ''),
  );
  try {
    await once(socket, 'connect', { signal: AbortSignal.timeout(10_000) });
  } catch (error) {
    throw new Error(`No game server answers at ${server} (${error.code}). Start it first.`);
  } finally {
    socket.destroy();
  }
}
