import { inspect } from 'node:util';
import { fromBinary, type JsonObject, toJson } from '@bufbuild/protobuf';
import { encodeParts } from '#data/models/saveBytes';
import { OPERATION_LOG_PART, partsOf, SAVE_PARTS } from '#data/models/saveParts';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import type { AssetSource, Sound, Voice, WallClock } from '#engine/Host';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { isDownloading } from '#framework/assets/downloadPart';
import { connectHost, type HttpTransport, type RuntimeInfo } from '#framework/host/ports';
import { HeadlessAssets } from '#hosts/headless/HeadlessAssets';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { createRoomOpener } from '#hosts/web/rooms';
import { MAX_SILENCE_SECONDS } from '#hosts/web/silence';
import { WebHttp } from '#hosts/web/WebHttp';
import { launch } from '#launcher/launch';
import { MainScene } from '#launcher/MainScene';
import { type RoomLink, services } from '#net/ports';
import { Socket } from '#net/Socket';
import { device } from '#platform/page';
import type { GameRuntime } from '#server/scenarios/GamePage';
import { type GameEnvironment, PageLifetime } from './GameEnvironment';
import { findLoginButton } from './loginScreen';
import type { BotControls } from './PlayingBot';
import { readScreen, type ScreenState } from './readScreen';

const BOARD_TAB: Point = { x: 412, y: 64 };
/** Low, because no frame is drawn. */
const FRAMES_PER_SECOND = 10;
/** The test fails if the server has not answered after this time and after `MIN_CHECKS`. */
const ANSWER_TIMEOUT_MS = 20_000;
/** Number of checks for the answer. On a busy computer, the time alone could pass before the server has run at all. */
const MIN_CHECKS = 10_000;
/** While the server needs longer than this, the game pauses between its checks, so that other programs can run. */
const BUSY_CHECKS_MS = 5;
/** Milliseconds after which the server counts as late. Only used while answers can be lost. */
const LATE_ANSWER_MS = 300;
/** Longest time to wait until the game is connected. */
const RECONNECT_SECONDS = 150;
const ENERGY_REFILL_SECONDS = 3 * 3600;

/** Returns a logged value as text. Errors of the connection are plain objects, such as `{ code: 20001 }`. */
const textOf = (word: unknown): string =>
  typeof word === 'object' && !(word instanceof Error) ? inspect(word, { breakLength: Infinity }) : String(word);

/** Converts the parts of a save to JSON, except for the log of gains and the time that identifies an upload. */
export function readParts(parts: ReadonlyMap<number, Uint8Array>): object {
  const read = SAVE_PARTS.flatMap(({ no, field, schema }) => {
    const bytes = parts.get(no);
    if (!bytes || no === OPERATION_LOG_PART) return [];
    const { lastLoginTs, ...part } = toJson(schema, fromBinary(schema, bytes)) as JsonObject;
    return [[field, part]];
  });
  return Object.fromEntries(read);
}

/** Plays no sound, but keeps a list of the sounds that have not ended. */
class SilentSound implements Sound {
  readonly unlocked = true;
  readonly voices = new Set<Voice>();

  constructor(private readonly after: (milliseconds: number, run: () => void) => void) {}

  play(_clip: unknown, { loop, volume, onEnd }: Parameters<Sound['play']>[1]): Voice {
    const { voices } = this;
    const voice = {
      volume,
      playing: true,
      pause: () => Object.assign(voice, { playing: false }),
      resume: () => Object.assign(voice, { playing: true }),
      stop: () => {
        voice.playing = false;
        voices.delete(voice);
      },
    };
    voices.add(voice);
    if (!loop) {
      this.after(1000, () => {
        voice.stop();
        onEnd?.();
      });
    }
    return voice;
  }
}

/** What the test doubles of a runtime need from the page that uses them. */
export interface RuntimePage {
  /** Runs a function after this many milliseconds of game time, unless the page has ended by then. */
  readonly after: WallClock['after'];
  /** Called when the runtime closes or restarts the game. */
  readonly leave: () => void;
}

const BROWSER: RuntimeInfo = { platform: 'MOBILE_BROWSER', isNative: false, isMiniGame: false };

/** Progress that tests compare after a restart. */
export interface Progress {
  readonly board: unknown;
  readonly room: unknown;
  readonly stars: number;
  readonly diamonds: unknown;
}

/**
 * Runs the whole game without a screen, but with a real game server. Import this module again for each new page,
 * because a browser also loads the code again for each page.
 */
export class HeadlessGame implements BotControls {
  readonly emptyPoint: Point = { x: 375, y: 900 };
  readonly host: HeadlessHost;
  readonly sound: SilentSound;
  private readonly lifetime: PageLifetime;
  readonly logged: Record<string, string[]> = { warn: [], error: [] };
  /** Seconds of game time in all frames since the page was opened. */
  playedSeconds = 0;
  /** Seconds by which the download of texts, data and pictures is delayed. */
  fileDelay = 0;
  /** `fileDelay` only delays files whose URL contains this text. */
  delayedFiles = '';
  /** Returns true for URLs whose download must fail. Tests can replace this function. */
  fails: (url: string) => boolean = () => false;
  /** Returns true for URLs that get no answer until the download times out. Tests can replace this function. */
  isUnanswered: (url: string) => boolean = () => false;
  /** Changes the requests that are sent over HTTP. Tests can replace this function. */
  wrapHttp: (http: HttpTransport) => HttpTransport = (http) => http;
  /** Returns true if the request with this id gets no answer soon. Tests can replace this function. */
  isAnswerLost: (id: string) => boolean = () => false;
  /** True if the server room sends its state without the account, until the next connection. Tests can set it. */
  isAccountMissing = false;
  /** Changes each new connection to the server room. Tests can replace this function. */
  wrapRoom: (room: RoomLink) => RoomLink = (room) => room;
  /**
   * Called when the game has ended its session, or when its runtime has closed it. Later changes are not saved. Tests can
   * replace this function.
   */
  onSessionEnd: () => void = () => {};
  private runningDelays = 0;
  /** True if the game has restarted or closed itself. */
  hasReloaded = false;
  /** True while the game handles the end of a touch. */
  isTouchEnding = false;
  private isServerLate = false;
  private openPosts = 0;
  private openJoins = 0;
  private lastFinger = 0;

  constructor(
    private readonly environment: GameEnvironment,
    /** True while answers of the server can be lost. Game time then continues if an answer is late. */
    public hasConnectionFailures = false,
    /** Creates the runtime of a mini game or an app. By default, the game is a web page. `Phone` has all runtimes. */
    private readonly createRuntime: (page: RuntimePage) => GameRuntime | undefined = () => undefined,
  ) {
    const lifetime = new PageLifetime(environment);
    this.lifetime = lifetime;
    this.sound = new SilentSound(lifetime.clock.after);
    const { logged } = this;
    this.host = Object.assign(new HeadlessHost(true), {
      log: (level: string, ...words: readonly unknown[]) => logged[level]?.push(words.map(textOf).join(' ')),
      clock: lifetime.clock,
      store: lifetime.store,
      sound: this.sound,
      assets: this.withDelays(new HeadlessAssets(environment.read)),
    });
  }

  /**
   * Starts the game, and taps on the screen all the time until the loading screen has closed. `chooseTap` returns the
   * point to tap. By default, the bot taps the buttons for the login, or where the tab of the board will be.
   */
  async open(chooseTap: () => Point | undefined = findLoginButton): Promise<void> {
    await this.start();
    for (let waited = 0; !MainScene.loadComplete; waited++) {
      if (waited > 600) throw new Error(`The game did not open: ${this.logged.error?.join('\n')}`);
      const place = chooseTap() ?? BOARD_TAB;
      const finger = this.press(place);
      await this.frame(0.03);
      this.lift(finger, place);
    }
    await this.wait(2);
    if ((await this.readScreen()).items.length) throw new Error('Taps on the loading screen have opened the board.');
  }

  /** Starts the game without a touch. */
  async start(): Promise<void> {
    const { address } = this.environment.server;
    const web = new WebHttp();
    engine.boot(this.host);
    const reload = () => void Object.assign(this, { hasReloaded: true });
    const { clock } = this.lifetime;
    const leave = () => {
      if (!this.hasReloaded) this.onSessionEnd();
      reload();
      // The runtime ends the game at once, without hiding it first.
      this.lifetime.end();
    };
    const machine = this.createRuntime({ after: clock.after, leave });
    const { runtime = BROWSER } = machine ?? {};
    const http = this.wrapHttp({
      post: (url, ...content) => {
        if (this.lifetime.isOver) return { reply: new Promise<never>(() => {}), abort: () => {} };
        const call = web.post(new URL(url, `http://${address}`).href, ...content);
        this.openPosts++;
        const reply = call.reply.finally(() => this.openPosts--);
        return { ...call, reply };
      },
    });
    connectHost(this.host, { runtime, http });
    services.createRoomClient = (_path, ticket) => {
      let isAnswered = false;
      const post: HttpTransport['post'] = (...request) => {
        const call = http.post(...request);
        const reply = call.reply.then((answer) => {
          isAnswered = true;
          this.openJoins++;
          return answer;
        });
        return { ...call, reply };
      };
      const client = createRoomOpener({ post })(`ws://${address}`, ticket);
      const join = (room: Promise<RoomLink>) =>
        room
          .finally(() => {
            if (isAnswered) this.openJoins--;
          })
          .then((link) => this.wrapRoom(link));
      return {
        ...client,
        create: (...login) => join(client.create(...login)),
        reconnect: (token) => join(client.reconnect(token)),
      };
    };
    const { end } = Socket;
    Socket.end = () => {
      const isNew = !Socket.isOver;
      end();
      if (isNew) this.onSessionEnd();
    };
    // Apps show the game as a web page.
    if (!runtime.isMiniGame)
      device.page = { os: 'iOS', address: '', query: {}, copy: async () => {}, open: () => {}, reload };
    await machine?.prepare();
    launch(this.host);
  }

  /** False until the login has ended. */
  get hasSave(): boolean {
    return PlayerManager.instance !== undefined;
  }

  get save(): NonNullable<typeof PlayerManager.instance>['userData'] {
    const data = PlayerManager.instance?.userData;
    if (!data) throw new Error('The game has no save yet.');
    return data;
  }

  get uid(): string {
    return this.save.userId;
  }

  /** The save as JSON, except for the log of gains. */
  get parts(): object {
    return readParts(encodeParts(partsOf(this.save.userDataModel)));
  }

  /**
   * Progress to compare after a restart. The level is left out, because a level-up may follow only after the restart.
   */
  get progress(): Progress {
    const { board, room, stars, diamonds } = inspection.state();
    return { board, room, stars: Number(stars), diamonds };
  }

  async readScreen(): Promise<ScreenState> {
    return readScreen();
  }

  /** Taps a point. The finger is lifted one frame and `held` seconds later. */
  async tap(place: Point, held = 0): Promise<void> {
    const finger = this.press(place);
    await this.frame();
    await this.wait(held);
    this.lift(finger, place);
    await this.frame();
  }

  /** Starts and ends a touch without a frame in between. Browsers report taps like this after a long frame. */
  async tapBetweenFrames(place: Point): Promise<void> {
    this.lift(this.press(place), place);
    await new Promise((turn) => setImmediate(turn));
  }

  async drag(from: Point, to: Point): Promise<void> {
    const finger = this.press(from);
    await this.dragFinger(finger, from, to);
    this.lift(finger, to);
  }

  /** Puts a new finger on the screen, and returns its id. */
  press(place: Point): number {
    const id = ++this.lastFinger;
    engine.touches.start({ id, location: place, screen: place });
    return id;
  }

  async dragFinger(id: number, from: Point, to: Point): Promise<void> {
    for (const share of [0.2, 0.6, 1]) {
      await this.frame();
      const location = { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share };
      this.move(id, location);
    }
    await this.frame();
  }

  move(id: number, place: Point): void {
    engine.touches.move({ id, location: place, screen: place });
  }

  lift(id: number, place: Point): void {
    this.isTouchEnding = true;
    engine.touches.end({ id, location: place, screen: place });
    this.isTouchEnding = false;
  }

  async wait(seconds: number): Promise<void> {
    for (let left = seconds * FRAMES_PER_SECOND; left > 0.01; left--)
      await this.frame(Math.min(1, left) / FRAMES_PER_SECOND);
  }

  /** Lets three hours of game time pass while the page is hidden, so that the player gets energy. */
  async waitForEnergy(): Promise<void> {
    this.host.events.emit('hide');
    await this.waitForServer();
    for (let minute = 0; minute < ENERGY_REFILL_SECONDS / 60; minute++) {
      this.environment.clock.forward(60_000);
      await this.waitForServer();
    }
    this.host.events.emit('show');
    await this.wait(2);
  }

  /** Uploads the save, and returns it as JSON, except for the log of gains. */
  async upload(): Promise<object> {
    // A claim may still be running, and the save is not uploaded before it ends.
    await this.wait(1);
    PlayerManager.forceSync();
    const { parts } = this;
    await this.waitForServer();
    return parts;
  }

  /** Closes the page. Hides it first, so that the game can send its last requests. */
  async close(): Promise<void> {
    this.host.events.emit('hide');
    await this.waitForServer();
    // The timers of a closed page must not run any more.
    this.lifetime.end();
    Socket.session?.close(false);
    // The server detects the end of this page before a browser could open the next one.
    const room = this.environment.server.sessions.room(PlayerManager.instance?.userData.userId ?? '');
    while (room?.clients.length) await new Promise((turn) => setImmediate(turn));
  }

  /**
   * Waits for the promise. If the test causes connection failures, game time continues in the meantime, because the
   * timeout of a lost answer needs it.
   */
  async keepRunningDuring<T>(doing: Promise<T>): Promise<T> {
    let isDone = !this.hasConnectionFailures;
    const end = () => {
      isDone = true;
    };
    doing.then(end, end);
    while (!isDone) await this.wait(0.1);
    return doing;
  }

  /** Hides the page, as when the player opens another app or tab. */
  hide(): void {
    this.host.events.emit('hide');
  }

  /** Closes the page without waiting for answers of the server. */
  endAbruptly(): void {
    this.hide();
    this.lifetime.end();
    Socket.session?.close(false);
  }

  /** True if the game has reloaded its page, or needs a reload to connect again. */
  get needsNewPage(): boolean {
    return this.hasReloaded || Socket.isOver;
  }

  /** Waits until the game is connected. Returns false if this takes too long, or if the game needs a new page. */
  async reconnects(): Promise<boolean> {
    for (let waited = 0; waited < RECONNECT_SECONDS && !this.needsNewPage; waited++) {
      if (Socket.session?.isConnected && !this.isWaitingForServer) return true;
      await this.wait(1);
    }
    return false;
  }

  /** Simulates the download of a file or script. Throws an error if the download fails. */
  async requestFile(url: string): Promise<void> {
    if (this.fails(url)) throw new Error(`"${url}" cannot be reached.`);
    if (!this.isUnanswered(url)) return;
    await this.delay(MAX_SILENCE_SECONDS);
    throw new Error(`"${url}" did not load: no more data arrived`);
  }

  private async delay(seconds: number): Promise<void> {
    this.runningDelays++;
    await new Promise<void>((come) => this.lifetime.clock.after(seconds * 1000, come));
    this.runningDelays--;
  }

  private withDelays(assets: AssetSource): AssetSource {
    const arrive = async (url: string) => {
      if (this.fileDelay && url.includes(this.delayedFiles)) await this.delay(this.fileDelay);
      await this.requestFile(url);
    };
    return Object.assign(Object.create(assets) as AssetSource, {
      text: (url: string) => arrive(url).then(() => assets.text(url)),
      bytes: (url: string) => arrive(url).then(() => assets.bytes(url)),
      picture: (url: string) => arrive(url).then(() => assets.picture(url)),
      sound: (url: string, duration: number) => this.requestFile(url).then(() => assets.sound(url, duration)),
    });
  }

  /**
   * Runs one frame, then waits for answers of the server and for code that is loading. Game time stops during this
   * wait, because it passes much faster than real time.
   */
  private async frame(seconds = 1 / FRAMES_PER_SECOND): Promise<void> {
    this.environment.clock.forward(seconds * 1000);
    engine.step(seconds);
    this.playedSeconds += seconds;
    await this.waitForServer();
  }

  private async waitForServer(): Promise<void> {
    const begin = Date.now();
    let waited = 0;
    let checks = 0;
    do {
      await new Promise((turn) => (waited > BUSY_CHECKS_MS ? setTimeout(turn, 1) : setImmediate(turn)));
      waited = Date.now() - begin;
      if (++checks > MIN_CHECKS && waited > ANSWER_TIMEOUT_MS)
        throw new Error(`The server has not answered within ${ANSWER_TIMEOUT_MS} ms.`);
      // The answer may be lost, so game time must continue.
      if (this.hasConnectionFailures && waited > (this.isServerLate ? 5 : LATE_ANSWER_MS) && !this.isLoading) {
        this.isServerLate = true;
        return;
      }
    } while (this.isWaitingForServer);
    this.isServerLate = false;
  }

  private get isLoading(): boolean {
    if (this.runningDelays) return false;
    const isWaitingForState =
      !this.isAccountMissing && Reflect.get(Socket.session ?? {}, 'handleNewState') !== undefined;
    return isDownloading() || this.openJoins > 0 || isWaitingForState;
  }

  private get isWaitingForServer(): boolean {
    const requests: ReadonlyMap<string, unknown> = Reflect.get(Socket.session ?? {}, 'workingRequests') ?? new Map();
    const isAnswerMissing = [...requests.keys()].some((id) => !this.isAnswerLost(id));
    return this.isLoading || this.openPosts > 0 || isAnswerMissing;
  }
}
