import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/** What the line does: it carries, it is gone, or it holds whatever is said until it carries again. */
export type Line = 'open' | 'cut' | 'hanging';

/** The way from a phone to the game, which a test can cut or let hang. */
export class Tunnel {
  private line: Line = 'open';
  private readonly sockets = new Set<Socket>();
  private readonly server = createServer((phone) => this.join(phone));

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

  set(line: Line): void {
    this.line = line;
    for (const socket of this.sockets) {
      if (line === 'cut') socket.destroy();
      else if (line === 'hanging') socket.pause();
      else socket.resume();
    }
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
    this.carry(phone, game);
    this.carry(game, phone);
  }

  private carry(from: Socket, to: Socket): void {
    this.sockets.add(from);
    from.on('data', (words) => to.write(words));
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
