import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { isNamedByContent } from '#tools/compressedFiles';

/** What the line does: it carries, it is gone, or it holds whatever is said until it carries again. */
export type ConnectionState = 'open' | 'cut' | 'hanging';

/** Milliseconds in which a browser uses all the connections that it may open. */
const HANG_MS = 1000;

const NOT_FOUND = 'HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n';

/** The way from a phone to the game, which a test can cut or let hang. */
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

  /** To whatever has this address. */
  static async to(address: string): Promise<ConnectionProxy> {
    const { hostname, port } = new URL(address);
    const tunnel = new ConnectionProxy(hostname, Number(port));
    tunnel.server.listen(0, hostname);
    await once(tunnel.server, 'listening');
    return tunnel;
  }

  get address(): string {
    return `http://${this.host}:${(this.server.address() as AddressInfo).port}/`;
  }

  /** Whether what `forgetAt` or `releaseAt` waits for has been said. */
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
   * As soon as the phone says this, all connections that are open carry nothing any more, nor do those that it opens in the
   * next moment, and nobody is told: a gateway on the way has forgotten them. Later ones carry.
   */
  dropConnectionsAt(trigger: string): void {
    this.dropTrigger = trigger;
  }

  /**
   * As soon as the phone says this, a new version takes the place of the old one. The files of that are gone, which a page
   * only learns by beginning anew.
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

  /** Only a new page asks for the files of the new version. */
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
    // The other end hears of it as well.
    from.on('error', () => to.destroy());
    from.on('close', () => {
      this.sockets.delete(from);
      to.destroy();
    });
    if (this.state === 'hanging') from.pause();
  }
}
