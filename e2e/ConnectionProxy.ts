import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { isKept } from '#tools/compressedFiles';

/** What the line does: it carries, it is gone, or it holds whatever is said until it carries again. */
export type Line = 'open' | 'cut' | 'hanging';

/** Milliseconds in which a browser uses all the connections that it may open. */
const MOMENT = 1000;

const GONE = 'HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n';

/** The way from a phone to the game, which a test can cut or let hang. */
export class Tunnel {
  private line: Line = 'open';
  private readonly sockets = new Set<Socket>();
  private readonly server = createServer((phone) => this.join(phone));
  private lastWord: string | undefined;
  private release: { readonly word: string; isOut: boolean } | undefined;

  private constructor(
    private readonly host: string,
    private readonly port: number,
  ) {}

  /** To whatever has this address. */
  static async to(address: string): Promise<Tunnel> {
    const { hostname, port } = new URL(address);
    const tunnel = new Tunnel(hostname, Number(port));
    tunnel.server.listen(0, hostname);
    await once(tunnel.server, 'listening');
    return tunnel;
  }

  get address(): string {
    return `http://${this.host}:${(this.server.address() as AddressInfo).port}/`;
  }

  /** Whether what `forgetAt` or `releaseAt` waits for has been said. */
  get hasHappened(): boolean {
    return this.lastWord === undefined && this.release?.isOut !== false;
  }

  set(line: Line): void {
    this.line = line;
    for (const socket of this.sockets) {
      if (line === 'cut') socket.destroy();
      else if (line === 'hanging') socket.pause();
      else socket.resume();
    }
  }

  /**
   * As soon as the phone says this, all connections that are open carry nothing any more, nor do those that it opens in the
   * next moment, and nobody is told: a gateway on the way has forgotten them. Later ones carry.
   */
  forgetAt(word: string): void {
    this.lastWord = word;
  }

  /**
   * As soon as the phone says this, a new version takes the place of the old one. The files of that are gone, which a page
   * only learns by beginning anew.
   */
  releaseAt(word: string): void {
    this.release = { word, isOut: false };
  }

  close(): void {
    this.set('cut');
    this.server.close();
  }

  private join(phone: Socket): void {
    if (this.line === 'cut') {
      phone.destroy();
      return;
    }
    const game = connect(this.port, this.host);
    phone.on('data', (words) => {
      if (this.lastWord === undefined || !words.includes(this.lastWord)) return;
      this.lastWord = undefined;
      this.set('hanging');
      setTimeout(() => this.forget(), MOMENT);
    });
    this.carry(phone, game, (words) => this.isGone(words));
    this.carry(game, phone);
  }

  /** Only a new page asks for the files of the new version. */
  private isGone(words: Buffer): boolean {
    const { release } = this;
    const question = words.toString('latin1');
    if (release && question.includes(release.word)) release.isOut = true;
    if (!release?.isOut) return false;
    if (/^sec-fetch-dest: document/im.test(question)) this.release = undefined;
    const [, path = ''] = /^GET ([^ ?]+)/.exec(question) ?? [];
    return isKept(path);
  }

  private forget(): void {
    for (const socket of this.sockets) socket.removeAllListeners('data');
    this.line = 'open';
  }

  private carry(from: Socket, to: Socket, isGone = (_words: Buffer) => false): void {
    this.sockets.add(from);
    from.on('data', (words) => (isGone(words) ? from.write(GONE) : to.write(words)));
    from.on('end', () => to.end());
    // The other end hears of it as well.
    from.on('error', () => to.destroy());
    from.on('close', () => {
      this.sockets.delete(from);
      to.destroy();
    });
    if (this.line === 'hanging') from.pause();
  }
}
