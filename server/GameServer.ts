import { createServer, type Server as HttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { matchMaker, Server } from '@colyseus/core';
import { AccountStore } from './accounts/AccountStore';
import { Controls } from './Controls';
import { Disk } from './Disk';
import { Faults } from './Faults';
import { GameTables } from './GameTables';
import { GameEndpoint, MAX_MESSAGE } from './http/GameEndpoint';
import { limitJoins } from './http/limitJoins';
import { MessageDesk } from './MessageDesk';
import type { Till } from './orders/payment';
import { Rankings } from './rank/Rankings';
import { SeatBook } from './room/SeatBook';
import { type DoorOptions, SeatDesk } from './room/SeatDesk';
import { SingleRoom } from './room/SingleRoom';
import { TextTransport } from './room/TextTransport';
import type { DramaPartner } from './runtimes/drama';
import { type ServerLog, silentLog, tidy } from './ServerLog';
import type { SaveParts } from './save/saveParts';
import { World } from './World';

export interface GameServerOptions extends DoorOptions {
  /** Accounts and settings live here and survive a restart. */
  readonly dataFolder: string;
  /** 0 takes any free port. */
  readonly port?: number;
  /** This machine alone can reach the server, unless another address is named. */
  readonly host?: string;
  readonly log?: ServerLog;
  /** Milliseconds; tests bring their own. */
  readonly now?: () => number;
  /** Draws from 0 to 1; tests of odds bring a generator with a seed. */
  readonly random?: () => number;
  /** A free number for a new player; tests count, since the neighbours whom somebody meets hang on his number. */
  readonly newUid?: () => number;
  /** Folders of tables in place of the game's own. */
  readonly tables?: readonly string[];
  /** New players go on from this save, as if they had played it. */
  readonly played?: SaveParts;
  /** Whoever plays here may pay with play money: for tests and for trying things out, never for a public server. */
  readonly playMoney?: boolean;
  /** With whom players watch the short drama that they have bought. */
  readonly drama?: DramaPartner;
}

const { controller } = matchMaker;
const invoke = controller.invokeMethod;

/** The local game server: one for each process, since the room library knows only one. */
export class GameServer {
  readonly faults = new Faults();
  readonly tables: GameTables;
  world: World;
  accounts: AccountStore;
  seats: SeatDesk;
  rankings: Rankings;
  /** What people and tests can do to it. */
  readonly controls = new Controls(this);
  private readonly disk: Disk;
  private http: HttpServer | undefined;
  private endpoint: GameEndpoint;
  private port: number;

  constructor(private readonly options: GameServerOptions) {
    this.port = options.port ?? 0;
    this.disk = new Disk(this.log);
    this.tables = new GameTables(options.tables, () => this.world.config);
    const opened = this.open();
    ({ world: this.world, accounts: this.accounts, rankings: this.rankings } = opened);
    ({ seats: this.seats, endpoint: this.endpoint } = opened);
  }

  get till(): Till {
    return { tables: this.tables, now: this.world.clock.now() };
  }

  get address(): string {
    return `localhost:${this.port}`;
  }

  async start(): Promise<void> {
    const http = createServer((request, response) => {
      this.endpoint.handle(request, response).catch((error: unknown) => {
        this.log.error('A request could not be answered', error);
        response.destroy();
      });
    });
    // Longer than players pause: a question on a line that is just being closed gets no answer.
    http.keepAliveTimeout = 60_000;
    this.http = http;
    const transport = new TextTransport({ server: http, maxPayload: MAX_MESSAGE });
    const rooms = new Server({ transport, greet: false, gracefullyShutdown: false, logger: this.roomLog });
    limitJoins(http);
    controller.exposedMethods = ['create', 'reconnect'];
    controller.invokeMethod = async (method, room, options, ...rest) => {
      const { reconnectionToken: token } = (options ?? {}) as { readonly reconnectionToken?: unknown };
      if (method === 'reconnect' && typeof token === 'string') await SingleRoom.reopen(room, token);
      return invoke.call(controller, method, room, options, ...rest) as Promise<unknown>;
    };
    this.seats.isClosing = false;
    SingleRoom.desk = this.seats;
    rooms.define('SingleRoom', SingleRoom);
    this.stopRooms = () => rooms.gracefullyShutdown(false);
    await rooms.listen(this.port, this.options.host ?? 'localhost');
    this.port = (http.address() as AddressInfo).port;
  }

  async stop(): Promise<void> {
    const { http } = this;
    if (!http) return;
    this.http = undefined;
    this.faults.clear();
    this.seats.isClosing = true;
    const closed = new Promise<void>((resolve) => http.once('close', () => resolve()));
    await this.stopRooms();
    http.closeAllConnections();
    await closed;
    await this.disk.settled();
  }

  /** What a restarted process would do: all is forgotten but the disk. */
  async restart(): Promise<void> {
    await this.stop();
    const opened = this.open();
    ({ world: this.world, accounts: this.accounts, rankings: this.rankings } = opened);
    ({ seats: this.seats, endpoint: this.endpoint } = opened);
    await this.start();
  }

  private stopRooms: () => Promise<void> = async () => {};

  private get log(): ServerLog {
    return tidy(this.options.log ?? silentLog);
  }

  private open() {
    const { dataFolder, now, random = Math.random, newUid, played, playMoney, trustChannels, drama } = this.options;
    const world = new World(join(dataFolder, 'world.json'), this.disk, this.log, now, playMoney, trustChannels, drama);
    const accounts = new AccountStore(
      join(dataFolder, 'accounts'),
      this.disk,
      () => world.clock.now(),
      this.log,
      played,
      newUid,
    );
    const wait = world.clock.goOnFrom(accounts.lastSeen);
    if (wait > 0) this.log.error(`The clock of this machine has gone back: time stands still for ${wait} seconds`);
    const rankings = new Rankings(accounts, world, this.tables, random);
    const messages = new MessageDesk(accounts, world, this.tables, rankings, this.faults, this.log, random);
    const book = new SeatBook(join(dataFolder, 'seats.json'), this.disk, this.log);
    const seats = new SeatDesk(accounts, world, rankings, messages, this.faults, this.log, this.options, book);
    return { world, accounts, seats, rankings, endpoint: new GameEndpoint(messages, this.faults) };
  }

  /** The room library names rejoin tokens in its texts: only its errors are told, and only their first words. */
  private get roomLog() {
    const drop = () => undefined;
    const error = (text: unknown) => {
      const line = `Rooms: ${String(text).split(/\n|with args/)[0]}`;
      // Without our own code in its stack it is about what a client did wrong on its socket.
      if (/\/server\/(?!node_modules)\w/.test(String(text))) this.log.error(line);
      else this.log.info(line);
    };
    return { info: drop, debug: drop, warn: drop, trace: drop, error };
  }
}
