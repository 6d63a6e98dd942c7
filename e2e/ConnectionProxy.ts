import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { isNamedByContent } from '#tools/compressedFiles';

/** `open` forwards all data, `cut` closes all connections, and `hanging` holds all data back. */
export type ConnectionState = 'open' | 'cut' | 'hanging';

/** Connections that are opened within this time after the trigger of `dropConnectionsAt` are dropped, too. */
const HANG_MS = 1000;

const NOT_FOUND = 'HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n';

/** A proxy between the browser and the server. Tests use it to cut connections or to hold data back. */
export class ConnectionProxy {
  private state: ConnectionState = 'open';
  private readonly sockets = new Set<Socket>();
  private readonly server = createServer((phone) => this.connectPhone(phone));
  private dropTrigger: string | undefined;
  private release: { readonly trigger: string; isPublished: boolean } | undefined;

  private constructor(
    private readonly host: string,
    private readonly port: number,
  ) {}

  /** Starts a proxy for the server with this address. */
  static async to(address: string): Promise<ConnectionProxy> {
    const { hostname, port } = new URL(address);
    const proxy = new ConnectionProxy(hostname, Number(port));
    proxy.server.listen(0, hostname);
    await once(proxy.server, 'listening');
    return proxy;
  }

  get address(): string {
    return `http://${this.host}:${(this.server.address() as AddressInfo).port}/`;
  }

  /** True if all planned failures have started (see `dropConnectionsAt` and `releaseVersionAt`). */
  get hasHappened(): boolean {
    return this.dropTrigger === undefined && this.release?.isPublished !== false;
  }

  setState(state: ConnectionState): void {
    this.state = state;
    for (const socket of this.sockets) {
      if (state === 'cut') socket.destroy();
      else if (state === 'hanging') socket.pause();
      else socket.resume();
    }
  }

  /**
   * When the browser sends the text `trigger`, all its connections stop transferring data, but stay open, as after a
   * failure of a gateway. Connections that are opened more than a second later work.
   */
  dropConnectionsAt(trigger: string): void {
    this.dropTrigger = trigger;
  }

  /**
   * Simulates a release when the browser sends the text `trigger`: files whose names change with their content are no
   * longer found, until the page is reloaded.
   */
  releaseVersionAt(trigger: string): void {
    this.release = { trigger, isPublished: false };
  }

  close(): void {
    this.setState('cut');
    this.server.close();
  }

  private connectPhone(phone: Socket): void {
    if (this.state === 'cut') {
      phone.destroy();
      return;
    }
    const game = connect(this.port, this.host);
    phone.on('data', (data) => {
      if (this.dropTrigger === undefined || !data.includes(this.dropTrigger)) return;
      this.dropTrigger = undefined;
      this.setState('hanging');
      setTimeout(() => this.dropConnections(), HANG_MS);
    });
    this.forward(phone, game, (data) => this.isOldFile(data));
    this.forward(game, phone);
  }

  /**
   * True if the simulated release has removed the requested file. A request for the page itself ends the simulated
   * release.
   */
  private isOldFile(data: Buffer): boolean {
    const { release } = this;
    const request = data.toString('latin1');
    if (release && request.includes(release.trigger)) release.isPublished = true;
    if (!release?.isPublished) return false;
    if (/^sec-fetch-dest: document/im.test(request)) this.release = undefined;
    const [, path = ''] = /^GET ([^ ?]+)/.exec(request) ?? [];
    return isNamedByContent(path);
  }

  private dropConnections(): void {
    for (const socket of this.sockets) socket.removeAllListeners('data');
    this.state = 'open';
  }

  private forward(from: Socket, to: Socket, isGone = (_words: Buffer) => false): void {
    this.sockets.add(from);
    from.on('data', (data) => (isGone(data) ? from.write(NOT_FOUND) : to.write(data)));
    from.on('end', () => to.end());
    // If one side fails, the connection to the other side is closed, too.
    from.on('error', () => to.destroy());
    from.on('close', () => {
      this.sockets.delete(from);
      to.destroy();
    });
    if (this.state === 'hanging') from.pause();
  }
}
