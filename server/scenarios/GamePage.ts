import { vi } from 'vitest';
import type { KeyValueStore } from '#engine/Host';
import type { HttpTransport, RuntimeInfo } from '#framework/ports';
import type { ResourceType } from '#framework/ResourceDefine';
import type { NewClass } from '#framework/registry';
import type { RoomLink } from '#net/ports';
import type { SocketTipsOptions } from '#net/SocketTipsViewController';
import type { ClientConfig } from '#schema/pb';
import { FastClock } from './FastClock';

/** The parts of the game that run without a screen; each page loads its own, as a browser does. */
async function loadGame() {
  vi.resetModules();
  const { lifecycle: life } = await import('#engine/lifecycle');
  const { connectPorts } = await import('#framework/ports');
  const { Entry } = await import('#framework/Entry');
  const { nameOf } = await import('#framework/registry');
  const { EventManager } = await import('#framework/EventManager');
  const { RunLoop } = await import('#framework/RunLoop');
  const { ServerConfigManager } = await import('#net/ServerConfigManager');
  const { services } = await import('#net/ports');
  const { SaveUserDataRequestQueue } = await import('#net/SaveUserDataRequestQueue');
  const { NetworkManager } = await import('#net/NetworkManager');
  const { Socket } = await import('#net/Socket');
  const { SocketConfig } = await import('#net/SocketConfig');
  const { SocketLoginTask } = await import('#net/SocketLoginTask');
  const { PlayerManager } = await import('#data/PlayerManager');
  const { fillSaveTables } = await import('#data/testTables');
  const { PlatformManager } = await import('#platform/PlatformManager');
  const { device } = await import('#platform/page');
  const { SDKManager } = await import('#platform/SDKManager');
  const { WorkManager } = await import('#platform/WorkManager');
  const { addBuildParameters: tellOfBuild } = await import('#net/addBuildParameters');
  const { openRooms } = await import('#hosts/web/rooms');
  const { Context } = await import('#framework/Context');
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
    tellOfBuild,
    WorkManager,
  };
}

/** The rules of the board; its part of the save comes with them. */
async function loadBoard() {
  await import('#board/data/UserBoardDataModel');
  await import('#board/rules/allRules');
  const { BoardSize } = await import('#board/grid/BoardSizes');
  const { DragResult } = await import('#board/items/ItemDefine');
  const { ItemFactory } = await import('#board/items/ItemFactory');
  const { DragItemHandler } = await import('#board/rules/handlers/DragItemHandler');
  const { PutItemHandler } = await import('#board/rules/handlers/PutItemHandler');
  const { BoardType } = await import('#framework/BoardType');
  const plainMerge = { isAutoMerge: false, autoMergeStep: 0, boardType: BoardType.MAIN };
  return { BoardSize, DragItemHandler, DragResult, ItemFactory, plainMerge, PutItemHandler };
}

type Game = Awaited<ReturnType<typeof loadGame>>;

/** What the game runs in when that is no browser. */
export interface Machine {
  readonly runtime: RuntimeInfo;
  /** Puts doubles where the game finds its machine's calls, and imports what only builds for this machine contain. */
  prepare(): Promise<unknown>;
}

export interface PageOptions {
  /** "localhost:1234" */
  readonly address: string;
  /** The storage of the browser, which all its pages share. */
  readonly store: KeyValueStore;
  readonly speed: number;
  readonly onLog?: (words: unknown[]) => void;
  /** During the login the player presses the button of every tip at once. */
  readonly patient?: boolean;
  /** The tables of the game, in place of the few rows that the save looks at. */
  readonly tables?: ClientConfig;
  readonly machine?: Machine | undefined;
  /** Without it no sign looks for the server: whoever is asked has to press. */
  readonly http?: HttpTransport;
  /** Called when the room has given the page its seat, and after each message from there. */
  readonly onWord?: () => void;
}

/** Milliseconds. */
const FRAME = 5;

/** What a tap on the only button of a tip does. */
type Press = () => void;

/** The real game without a screen: the page that a player has open, over real sockets. */
export class GamePage {
  /** Texts of the tips that have been shown. */
  readonly tips: string[] = [];
  /** Controllers that features of the test look for by name. */
  readonly controllers = new Map<string, object>();
  reloads = 0;
  private press: Press | undefined;
  private readonly clock: FastClock;
  private frames: NodeJS.Timeout | undefined;
  private isGone = false;

  private constructor(
    readonly game: Game,
    private readonly options: PageOptions,
  ) {
    this.clock = new FastClock(options.speed);
  }

  /** Resolves when the player is in, or rejects with what the login came to. */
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

  hide(): void {
    this.game.Entry.instance?.enterBackground();
  }

  show(): void {
    this.game.Entry.instance?.enterForeground();
  }

  /** The browser lets the hidden tab sleep. */
  freeze(): void {
    this.hide();
    this.clock.freeze();
  }

  thaw(): void {
    this.clock.thaw();
    this.show();
  }

  /** The tab is gone: no farewell but the one that every browser gives. */
  close(): void {
    this.hide();
    this.crash();
  }

  /** Not even that. Whatever the page still wanted to do never happens. */
  crash(): void {
    this.isGone = true;
    clearInterval(this.frames);
    this.clock.stop();
    this.game.Socket.session?.close(false);
  }

  /** A tip waits for the player. */
  get asks(): boolean {
    return this.press !== undefined;
  }

  pressButton(): void {
    const { press } = this;
    if (!press) throw new Error('No tip asks for anything.');
    this.press = undefined;
    press();
  }

  private async start(): Promise<void> {
    const { game } = this;
    const { address, store, machine, http, onLog = () => {} } = this.options;
    const log = (_level: unknown, ...words: unknown[]) => this.isGone || onLog(words);
    game.connectPorts({ clock: this.clock, store: this.whileOpen(store), log, http });
    game.services.createRoomClient = (...server) => {
      const client = game.openRooms(...server);
      const never = new Promise<never>(() => {});
      return {
        ...client,
        create: (...seat) => (this.isGone ? never : client.create(...seat).then(this.overhear)),
        reconnect: (token) => (this.isGone ? never : client.reconnect(token).then(this.overhear)),
      };
    };
    if (machine) {
      game.connectPorts({ runtime: machine.runtime });
      await machine.prepare();
    } else {
      game.device.page = {
        os: 'iOS',
        address: '',
        query: {},
        copy: async () => {},
        open: () => {},
        reload: () => void this.reloads++,
      };
    }
    if (this.options.tables) game.ClientConfigManager.override(this.options.tables);
    else game.fillSaveTables();
    new game.WorkManager().initSDK();
    this.standInForTips();
    game.NetworkManager.setupDefaultBaseURL(`http://${address}/ormel/api/msg`);
    game.NetworkManager.registerInterpolators();
    const config = new game.SocketConfig(`ws://${address}`);
    game.tellOfBuild(config);
    game.Socket.setup(config);
    await this.logIn();
    const entry = game.Entry.instance ?? new game.Entry();
    entry.addManager(game.EventManager);
    entry.addManager(game.PlayerManager);
    this.frames = setInterval(() => {
      game.life.scheduler.step((FRAME / 1000) * this.options.speed, (error) => log('', error));
      game.RunLoop.serialQueue.dequeue()?.start();
    }, FRAME);
  }

  private logIn(): Promise<void> {
    const task = new this.game.SocketLoginTask();
    task.context = new this.game.Context();
    return new Promise((resolve, reject) => {
      task.run((_task, success) => (success ? resolve() : reject(task.error)));
    });
  }

  private readonly overhear = (room: RoomLink): RoomLink => {
    const { onWord = () => {} } = this.options;
    const listen = room.onMessage.bind(room);
    room.onMessage = (hear) =>
      listen((type, data) => {
        hear(type, data);
        onWord();
      });
    onWord();
    return room;
  };

  private whileOpen(store: KeyValueStore): KeyValueStore {
    return {
      get: (key) => store.get(key),
      set: (key, value) => this.isGone || store.set(key, value),
      remove: (key) => this.isGone || store.remove(key),
      clear: () => this.isGone || store.clear(),
    };
  }

  /** The tip's view needs a screen; its controller is all that the connection speaks with. */
  private standInForTips(): void {
    const tip = {
      isViewVisible: false,
      showViewWith: ({ body, sureButtonCallback }: SocketTipsOptions) => {
        tip.isViewVisible = true;
        this.tips.push(body);
        this.press = sureButtonCallback;
        if (this.options.patient && !this.game.PlayerManager.instance) setTimeout(() => this.pressButton());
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
