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
import type { PaymentContext } from './orders/payment';
import { type HandlerAdapter, RequestProcessor } from './RequestProcessor';
import { Rankings } from './rank/Rankings';
import { type LoginOptions, SessionManager } from './room/SessionManager';
import { SingleRoom } from './room/SingleRoom';
import { TextTransport } from './room/TextTransport';
import { type ServerLog, silentLog, withSafeLines } from './ServerLog';
import type { SaveParts } from './save/saveParts';
import { World } from './World';

export interface GameServerOptions extends LoginOptions {
  /** Folder for the server's files, such as accounts and sessions. */
  readonly dataFolder: string;
  /** 0 by default, which takes any unused port. */
  readonly port?: number;
  /** "localhost" by default, so that only this machine can reach the server. */
  readonly host?: string;
  readonly log?: ServerLog;
  /**
   * Maximum of milliseconds until the server detects that a client has lost its network. 9000 by default, as in the
   * Colyseus library. Until then, the client cannot return to its session. Below 450, only connections that
   * `controls.cutConnection` has cut are detected faster.
   */
  readonly lossDetectionMs?: number;
  /** Returns the Unix time in milliseconds. `Date.now` by default. */
  readonly now?: () => number;
  /** `Math.random` by default. A test can pass a function that returns the same numbers in each run. */
  readonly random?: () => number;
  /**
   * Returns the id of a new player. Random by default. Tests can set it, because a player's simulated opponents depend
   * on the id.
   */
  readonly newUid?: () => number;
  /** Folders with the tables of the game. content/tables by default. */
  readonly tables?: readonly string[];
  /** New players start with this save. */
  readonly played?: SaveParts;
  /** True if purchases can be paid with play money, that is for nothing. Never set it on a public server. */
  readonly playMoney?: boolean;
  /** Changes the handlers of all requests, for tests with a server that answers in another way. */
  readonly adaptHandler?: HandlerAdapter;
}

/** The Colyseus library ends a connection when a client has not answered this many pings. */
const PING_RETRIES = 2;
/** A client that starts the game on a busy machine answers pings late, and must not lose its connection. */
const MIN_PING_INTERVAL_MS = 150;

/** The game server. Only one can run in a process, because the Colyseus library has global state. */
export class GameServer {
  readonly faults = new Faults();
  readonly tables: GameTables;
  world: World;
  accounts: AccountStore;
  sessions: SessionManager;
  rankings: Rankings;
  /** Functions that change the running server, for example in tests. */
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
    ({ sessions: this.sessions, endpoint: this.endpoint } = opened);
  }

  get paymentContext(): PaymentContext {
    return { tables: this.tables, now: this.world.clock.now() };
  }

  get lossDetectionMs(): number {
    return this.options.lossDetectionMs ?? 9000;
  }

  get address(): string {
    return `localhost:${this.port}`;
  }

  async start(): Promise<void> {
    const http = createServer((request, response) => {
      this.endpoint.handle(request, response).catch((error: unknown) => {
        this.log.error('Could not answer a request', error);
        response.destroy();
      });
    });
    // Unused connections are closed after this time. It is longer than players usually pause, because a request on a
    // closing connection would get no response.
    http.keepAliveTimeout = 60_000;
    this.http = http;
    const pingInterval = Math.max(MIN_PING_INTERVAL_MS, this.lossDetectionMs / (PING_RETRIES + 1));
    const transport = new TextTransport({ server: http, maxPayload: MAX_MESSAGE, pingInterval });
    const rooms = new Server({ transport, greet: false, gracefullyShutdown: false, logger: this.colyseusLog });
    limitJoins(http);
    matchMaker.controller.exposedMethods = ['create', 'reconnect'];
    SingleRoom.sessions = this.sessions;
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
    const closed = new Promise<void>((resolve) => http.once('close', () => resolve()));
    await this.stopRooms();
    http.closeAllConnections();
    await closed;
    await this.disk.finishWrites();
  }

  /** Restarts the server in the same process. Everything that is not on the disk is lost. */
  async restart(): Promise<void> {
    await this.stop();
    const opened = this.open();
    ({ world: this.world, accounts: this.accounts, rankings: this.rankings } = opened);
    ({ sessions: this.sessions, endpoint: this.endpoint } = opened);
    await this.start();
  }

  private stopRooms: () => Promise<void> = async () => {};

  private get log(): ServerLog {
    return withSafeLines(this.options.log ?? silentLog);
  }

  private open() {
    const { dataFolder, now, random = Math.random, newUid, played, playMoney, trustChannels } = this.options;
    const world = new World(join(dataFolder, 'world.json'), this.disk, this.log, now, playMoney, trustChannels);
    const accounts = new AccountStore(
      join(dataFolder, 'accounts'),
      this.disk,
      () => world.clock.now(),
      this.log,
      played,
      newUid,
    );
    const wait = world.clock.holdUntil(accounts.lastSeen);
    if (wait > 0) this.log.error(`The clock of this machine was set back. The server time stops for ${wait} seconds`);
    const rankings = new Rankings(accounts, world, this.tables, random);
    const requestProcessor = new RequestProcessor(
      accounts,
      world,
      this.tables,
      rankings,
      this.faults,
      this.log,
      random,
      this.options.adaptHandler,
    );
    const sessions = new SessionManager(
      accounts,
      world,
      rankings,
      requestProcessor,
      this.faults,
      this.log,
      this.options,
    );
    return { world, accounts, sessions, rankings, endpoint: new GameEndpoint(requestProcessor, this.faults) };
  }

  /**
   * Logs only the errors of the Colyseus library, and only the start of their first line, because its texts contain
   * reconnection tokens.
   */
  private get colyseusLog() {
    const ignore = () => undefined;
    const error = (text: unknown) => {
      const line = `Rooms: ${String(text).split(/\n|with args|\{/)[0]}`;
      // An error without our own code in its stack is only logged as information, because clients can cause such
      // errors.
      if (/\/server\/(?!node_modules)\w/.test(String(text))) this.log.error(line);
      else this.log.info(line);
    };
    return { info: ignore, debug: ignore, warn: ignore, trace: ignore, error };
  }
}
