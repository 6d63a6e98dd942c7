import { inspect } from 'node:util';
import { vi } from 'vitest';
import type { KeyValueStore } from '#engine/Host';
import type { NewClass } from '#framework/classes/registry';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { HttpTransport, RuntimeInfo } from '#framework/host/ports';
import { WebHttp } from '#hosts/web/WebHttp';
import type { RoomLink } from '#net/ports';
import type { SocketTipsOptions } from '#net/SocketTipsViewController';
import { acceptPrivacyPolicy } from '#platform/testing/acceptPrivacyPolicy';
import type { ClientConfig } from '#schema/pb';
import { FastClock } from './FastClock';

/**
 * Loads the game's modules for one page. Each call loads them again, because the pages of a browser do not share
 * modules.
 */
async function loadGame() {
  vi.resetModules();
  const { lifecycle: life } = await import('#engine/lifecycle');
  const { connectPorts } = await import('#framework/host/ports');
  const { Entry } = await import('#framework/Entry');
  const { nameOf } = await import('#framework/classes/registry');
  const { EventManager } = await import('#framework/hooks/EventManager');
  const { RunLoop } = await import('#framework/async/RunLoop');
  const { ServerConfigManager } = await import('#net/ServerConfigManager');
  const { services } = await import('#net/ports');
  const { SaveUserDataRequestQueue } = await import('#net/SaveUserDataRequestQueue');
  const { NetworkManager } = await import('#net/NetworkManager');
  const { Socket } = await import('#net/Socket');
  const { SocketConfig } = await import('#net/SocketConfig');
  const { SocketLoginTask } = await import('#net/SocketLoginTask');
  const { PlayerManager } = await import('#data/PlayerManager');
  const { fillSaveTables } = await import('#data/testing/testTables');
  const { PlatformManager } = await import('#platform/PlatformManager');
  const { device } = await import('#platform/page');
  const { SDKManager } = await import('#platform/SDKManager');
  const { WorkManager } = await import('#platform/WorkManager');
  const { addBuildParameters } = await import('#net/addBuildParameters');
  const { createRoomOpener } = await import('#hosts/web/rooms');
  const openRooms = createRoomOpener(new WebHttp());
  const { Context } = await import('#framework/async/Context');
  const { ClientConfigManager } = await import('#config/ClientConfigManager');
  return {
    board: await loadBoard(),
    ClientConfigManager,
    connectPorts,
    Context,
    device,
    Entry,
    EventManager,
    fillSaveTables,
    life,
    nameOf,
    NetworkManager,
    openRooms,
    PlatformManager,
    PlayerManager,
    RunLoop,
    SaveUserDataRequestQueue,
    SDKManager,
    ServerConfigManager,
    services,
    Socket,
    SocketConfig,
    SocketLoginTask,
    addBuildParameters,
    WorkManager,
  };
}

/** Loads the modules for the board and for its data in the save. */
async function loadBoard() {
  await import('#board/data/UserBoardDataModel');
  await import('#board/rules/allRules');
  const { BoardSize } = await import('#board/grid/BoardSizes');
  const { DragResult } = await import('#board/items/ItemDefine');
  const { ItemFactory } = await import('#board/items/ItemFactory');
  const { DragItemHandler } = await import('#board/rules/handlers/DragItemHandler');
  const { PutItemHandler } = await import('#board/rules/handlers/PutItemHandler');
  const { BoardType } = await import('#framework/constants/BoardType');
  const plainMerge = { isAutoMerge: false, autoMergeStep: 0, boardType: BoardType.MAIN };
  return { BoardSize, DragItemHandler, DragResult, ItemFactory, plainMerge, PutItemHandler };
}

type Game = Awaited<ReturnType<typeof loadGame>>;

/** A runtime other than a browser, such as a mini game or an app. */
export interface GameRuntime {
  readonly runtime: RuntimeInfo;
  /** Installs test doubles of the runtime's functions, and imports the modules that only this build contains. */
  prepare(): Promise<unknown>;
}

export interface PageOptions {
  /** Host and port, such as "localhost:1234". */
  readonly address: string;
  /** The browser's storage. Several pages can share it. */
  readonly store: KeyValueStore;
  readonly speed: number;
  readonly onLog?: (words: unknown[]) => void;
  /** True if the player presses the button of each connection prompt during the login. */
  readonly pressesButtons?: boolean;
  /** Tables of the game. By default only the few rows that the save needs. */
  readonly tables?: ClientConfig;
  readonly machine?: GameRuntime | undefined;
  /**
   * With HTTP requests, the game checks if the server can be reached, and then continues without a touch. Otherwise,
   * the player must press the button of the connection prompt.
   */
  readonly http?: HttpTransport;
  /** Called when the page has connected to its server room, and after each message from there. */
  readonly onMessage?: () => void;
}

const FRAME_MS = 5;

/** Milliseconds of the game's clock until a server detects that a page has lost its network. */
export const LOSS_DETECTION_MS = 9000;

/** The last page that has continued the player's session, for each browser. */
const lastPages = new WeakMap<KeyValueStore, GamePage>();

/** Action of the button in the open connection prompt. */
type PromptAction = () => void;

/** Runs the real game without a screen for one player, in a browser or in the runtime given by `machine`. */
export class GamePage {
  /** Texts of all connection prompts that were shown. */
  readonly tips: string[] = [];
  /** Controllers that the game finds by name. Tests add the ones that they need. */
  readonly controllers = new Map<string, object>();
  reloads = 0;
  private press: PromptAction | undefined;
  /** The last error in the game's log. */
  private lastError: readonly unknown[] = [];
  /** Ends `open` with an error. undefined after the login. */
  private failLogin: ((error: Error) => void) | undefined;
  private readonly clock: FastClock;
  private frames: NodeJS.Timeout | undefined;
  private isClosed = false;
  private isSuspended = false;
  private handleOtherTab = (): void => {};

  private constructor(
    readonly game: Game,
    private readonly options: PageOptions,
  ) {
    this.clock = new FastClock(options.speed);
  }

  /** Starts the game and logs the player in. Rejects with the reason if the login fails. */
  static async open(options: PageOptions): Promise<GamePage> {
    const page = new GamePage(await loadGame(), options);
    await page.start();
    return page;
  }

  get uid(): string {
    return this.save.userData.userId;
  }

  get save(): InstanceType<Game['PlayerManager']> {
    const manager = this.game.PlayerManager.instance;
    if (!manager) throw new Error('The game has not started: there is no save yet.');
    return manager;
  }

  get isConnected(): boolean {
    return this.game.Socket.session?.isConnected ?? false;
  }

  amount(type: ResourceType): number {
    return this.save.userResData.getResourceByType(type);
  }

  /** Waits for this time of the game's clock. It is slower on a busy machine. */
  wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => void this.clock.after(milliseconds, resolve));
  }

  hide(): void {
    this.game.Entry.instance?.enterBackground();
  }

  show(): void {
    this.game.Entry.instance?.enterForeground();
  }

  /** Hides the page and suspends it, as a browser does with a hidden tab. */
  suspend(): void {
    this.hide();
    this.isSuspended = true;
    this.clock.suspend();
  }

  resume(): void {
    this.isSuspended = false;
    this.clock.resume();
    this.show();
  }

  /** Closes the page. The game is hidden first, so that it can save. */
  close(): void {
    this.hide();
    this.crash();
  }

  /** Ends the page without saving. Its timers stop. */
  crash(): void {
    this.isClosed = true;
    clearInterval(this.frames);
    this.clock.stop();
    this.game.Socket.session?.close(false);
  }

  /** True if a connection prompt is open. */
  get hasPrompt(): boolean {
    return this.press !== undefined;
  }

  pressButton(): void {
    const { press } = this;
    if (!press) throw new Error('No connection prompt is open.');
    this.press = undefined;
    press();
  }

  private async start(): Promise<void> {
    const { game } = this;
    const { address, store, machine, http, onLog = () => {} } = this.options;
    const log = (level: unknown, ...words: unknown[]) => {
      if (level === 'error') this.lastError = words;
      if (!this.isClosed) onLog(words);
    };
    game.connectPorts({ clock: this.clock, store: this.storeWhileOpen(store), log, http });
    game.services.createRoomClient = (...server) => {
      const client = game.openRooms(...server);
      const never = new Promise<never>(() => {});
      return {
        ...client,
        create: (...joinOptions) => (this.isClosed ? never : client.create(...joinOptions).then(this.callOnMessage)),
        reconnect: (token) => (this.isClosed ? never : client.reconnect(token).then(this.callOnMessage)),
      };
    };
    if (machine) {
      game.connectPorts({ runtime: machine.runtime });
      await machine.prepare();
      await acceptPrivacyPolicy();
    } else {
      game.device.page = {
        os: 'iOS',
        address: '',
        query: {},
        copy: async () => {},
        open: () => {},
        reload: () => void this.reloads++,
        takeOverSession: (onOtherTab) => {
          const last = lastPages.get(store);
          this.handleOtherTab = onOtherTab;
          lastPages.set(store, this);
          if (last && last !== this && !last.isClosed && !last.isSuspended) last.handleOtherTab();
        },
      };
    }
    if (this.options.tables) game.ClientConfigManager.override(this.options.tables);
    else game.fillSaveTables();
    new game.WorkManager().initSDK();
    this.replacePrompt();
    game.NetworkManager.setupDefaultBaseURL(`http://${address}/ormel/api/msg`);
    game.NetworkManager.registerInterpolators();
    const config = new game.SocketConfig(`ws://${address}`);
    game.addBuildParameters(config);
    game.Socket.setup(config);
    await this.logIn();
    const entry = game.Entry.instance ?? new game.Entry();
    entry.addManager(game.EventManager);
    entry.addManager(game.PlayerManager);
    this.frames = setInterval(() => {
      game.life.scheduler.step((FRAME_MS / 1000) * this.options.speed, (error) => log('', error));
      game.RunLoop.serialQueue.dequeue()?.start();
    }, FRAME_MS);
  }

  private logIn(): Promise<void> {
    const task = new this.game.SocketLoginTask();
    task.context = new this.game.Context();
    return new Promise<void>((resolve, reject) => {
      this.failLogin = reject;
      task.run((_task, success) => (success ? resolve() : reject(task.error)));
    }).finally(() => {
      this.failLogin = undefined;
    });
  }

  private readonly callOnMessage = (room: RoomLink): RoomLink => {
    const { onMessage = () => {} } = this.options;
    const listen = room.onMessage.bind(room);
    room.onMessage = (listener) =>
      listen((type, data) => {
        listener(type, data);
        onMessage();
      });
    onMessage();
    return room;
  };

  private storeWhileOpen(store: KeyValueStore): KeyValueStore {
    return {
      get: (key) => store.get(key),
      set: (key, value) => this.isClosed || store.set(key, value),
      remove: (key) => this.isClosed || store.remove(key),
      clear: () => this.isClosed || store.clear(),
    };
  }

  /** Replaces the connection prompt, because its view needs a screen. */
  private replacePrompt(): void {
    const tip = {
      isViewVisible: false,
      showViewWith: ({ body, sureButtonCallback }: SocketTipsOptions) => {
        tip.isViewVisible = true;
        this.tips.push(body);
        this.press = sureButtonCallback;
        if (this.options.pressesButtons && !this.game.PlayerManager.instance) setTimeout(() => this.pressButton());
        // Nobody presses the button, and without HTTP requests, the game does not continue by itself. Waits, because the
        // login may have ended with an error of its own.
        else if (!this.options.http)
          setTimeout(() => this.failLogin?.(new Error(`The login failed: ${inspect(this.lastError)}`)));
      },
      hideView: (then?: () => void) => {
        tip.isViewVisible = false;
        this.press = undefined;
        then?.();
      },
    };
    this.controllers.set('SocketTipsViewController', tip);
    vi.spyOn(this.game.Entry, 'getController').mockImplementation(((wanted: string | NewClass) =>
      this.controllers.get(typeof wanted === 'string' ? wanted : (this.game.nameOf(wanted) ?? ''))) as never);
  }
}
