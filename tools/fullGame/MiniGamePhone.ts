import type { Machine, RuntimeFiles } from '#hosts/mini/host/Machine';
import type { MiniGame, Recorder } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import type { PhoneNetwork } from './PhoneNetwork';
import { PhoneSounds } from './PhoneSounds';
import type { RuntimeName } from './runtimes';

const SERVER = 'https://game.example';
const DATA_FOLDER = 'wxfile://usr';
/** Time that the player needs to choose a friend. */
const SHARE_MS = 6000;
/** Errors of a full storage for files. Other runtimes report that of WeChat. */
const STORAGE_FULL: Partial<Record<RuntimeName, string>> = {
  wechat: 'exceeded the maximum size of the file storage limit 200M',
  douyin: 'user dir saved file size limit exceeded',
};
const MISSING_FILE = { errMsg: 'no such file or directory' };
/** WeChat takes the network from a game that is hidden for this time. */
const HIDDEN_NETWORK_MS = 5000;
/** After the start, WeChat reports a wrong size of the window and no menu button for this time. */
const UNSETTLED_MS = 2000;
const [WINDOW_WIDTH, WINDOW_HEIGHT, MENU_BUTTON_BOTTOM] = [375, 667, 58];
/** Runtimes that show a menu button above the game. */
const WITH_MENU_BUTTON: readonly RuntimeName[] = ['wechat', 'qq', 'douyin'];
/** Runtimes in which sounds can only play again after an event that reports the end of a call. */
const WITH_CALL_EVENTS: readonly RuntimeName[] = ['wechat', 'qq'];
/** Number of sounds that can exist at the same time. Unlimited if missing. */
const MAX_SOUNDS: Partial<Record<RuntimeName, number>> = { huawei: 5, oppo: 5 };
/** Douyin's error if the game calls `shareAppMessage` at another moment than the end of a touch. */
const SHARED_WITHOUT_TOUCH = { errMsg: 'shareAppMessage:fail no touch has ended', errNo: 21102 };
/** Milliseconds until a recorded video is stored. */
const VIDEO_STORAGE_MS = 200;

/** An answer of the server for files. */
export interface FileReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

type Listener<Event> = (event: Event) => void;

/**
 * The phone of a player who plays a mini game: its storage, the way back into the game, and the questions that the
 * runtime asks the player. The files and their storage are handled by the game's own code for mini games.
 */
export class MiniGamePhone {
  /** Files by path. They stay when the game is closed. */
  readonly files = new Map<string, Uint8Array>();
  /** True if no more files can be stored. */
  isFileStorageFull = false;
  /** True if no more texts can be stored, such as the save. */
  isTextStorageFull = false;
  /** Decides if the player agrees to a question of the runtime. */
  agrees: () => boolean = () => true;
  /** Changes an answer of the server for files. */
  changeReply: (reply: FileReply, url: string) => FileReply = (reply) => reply;
  /** How the player has started the game. */
  launchOptions: LaunchOptions = {};
  /** What the player has sent to friends: the parameters of links, and the paths of videos. */
  readonly sent: string[] = [];
  /** How the player has opened the game last. */
  private lastOptions: LaunchOptions = {};
  /** The sounds of the running game. */
  sounds: PhoneSounds | undefined;
  private game: HeadlessGame | undefined;
  private network: PhoneNetwork | undefined;
  private cancelSuspension = () => {};
  private temporaryFiles = 0;
  private hideListeners: (() => void)[] = [];
  private showListeners: Listener<LaunchOptions>[] = [];
  private networkListeners: Listener<{ readonly networkType: string }>[] = [];
  private soundListeners: Listener<unknown>[] = [];

  constructor(
    private readonly name: RuntimeName,
    private readonly environment: GameEnvironment,
  ) {}

  /** Lets the game use the screen, the storage and the sounds of this phone. Call it before the game starts. */
  async connect(game: HeadlessGame, network: PhoneNetwork): Promise<void> {
    this.game = game;
    this.network = network;
    this.lastOptions = this.launchOptions;
    [this.hideListeners, this.showListeners, this.networkListeners, this.soundListeners] = [[], [], [], []];
    const { MiniAssets } = await import('#hosts/mini/host/MiniAssets');
    const { MiniScreen } = await import('#hosts/mini/host/MiniScreen');
    const { MiniSound } = await import('#hosts/mini/host/MiniSound');
    const { createRuntimeStorage } = await import('#hosts/mini/host/runtimeStorage');
    const { StoredTexts } = await import('#hosts/StoredTexts');
    const { connectPorts } = await import('#framework/host/ports');
    const machine = this.createMachine(game) as Machine;
    const assets = new MiniAssets(SERVER, machine);
    const store = new StoredTexts(createRuntimeStorage(machine), (text, error) => game.host.log('warn', text, error));
    const screen = new MiniScreen(machine, game.host.clock, () => {
      game.host.screen = screen.info;
      game.host.events.emit('resize');
    });
    Object.assign(game.host, { assets, store, screen: screen.info, sound: new MiniSound(machine) });
    connectPorts({ downloads: assets.storedFiles });
    this.hideListeners.push(() => game.hide());
    this.showListeners.push(() => game.host.events.emit('show'));
  }

  /** Hides the game, as when the player opens another app. */
  hide(): void {
    const { game, network } = this;
    this.sounds?.interrupt();
    for (const listener of this.hideListeners) listener();
    if (game && this.name === 'wechat')
      this.cancelSuspension = game.host.clock.after(HIDDEN_NETWORK_MS, () => network?.suspend());
  }

  /**
   * Shows the game again. `options` describe the link or the icon with which the player has opened it. Without them,
   * WeChat repeats those of the last time.
   */
  show(options: LaunchOptions = this.name === 'wechat' ? this.lastOptions : {}): void {
    this.lastOptions = options;
    this.cancelSuspension();
    this.network?.resume();
    for (const listener of this.showListeners) listener(options);
  }

  beginCall(): void {
    if (this.sounds) this.sounds.isInCall = WITH_CALL_EVENTS.includes(this.name);
    this.hide();
  }

  /** Ends a call. The game returns before its sounds can play again. */
  endCall(): void {
    this.show();
    if (this.sounds) this.sounds.isInCall = false;
    for (const listener of this.soundListeners) listener(undefined);
  }

  setNetwork(networkType: 'wifi' | '4g' | 'none'): void {
    for (const listener of this.networkListeners) listener({ networkType });
  }

  /** The functions of the runtime besides the login, payments and videos. */
  get calls(): MiniGame & QuickGame {
    const ask =
      <Answer>(answer: Answer) =>
      ({ success, fail }: { success?: Listener<Answer>; fail?: Listener<{ errMsg: string; errCode: number }> }) =>
        this.agrees() ? success?.(answer) : fail?.({ errMsg: 'refused by the player', errCode: 1 });
    const common = {
      getLaunchOptionsSync: () => this.launchOptions as LaunchOptions & Readonly<Record<string, string>>,
      onShow: (listener) => void this.showListeners.push(listener),
      getNetworkType: ({ success }) => success?.({ networkType: 'wifi' }),
      onNetworkStatusChange: (listener) => void this.networkListeners.push(listener),
      setClipboardData: ask({}),
      getClipboardData: ask({ data: '' }),
      getSetting: ask({ authSetting: {}, subscriptionsSetting: { mainSwitch: true } }),
      authorize: ask({}),
    } satisfies MiniGame;
    const share: MiniGame['shareAppMessage'] = ({ query = '', extra = {}, success, fail }) => {
      const isDouyin = this.name === 'douyin';
      if (isDouyin && !this.game?.isTouchEnding) {
        fail?.(SHARED_WITHOUT_TOUCH);
        return;
      }
      const isSent = this.agrees();
      if (isSent) this.sent.push(query || String(Object.values(extra)));
      this.hide();
      setImmediate(() => {
        this.environment.clock.sleep(SHARE_MS);
        this.show();
        // WeChat and QQ don't report whether the player has shared anything.
        if (!isDouyin) return;
        if (isSent) success?.({});
        else fail?.({ errMsg: 'shareAppMessage:fail cancel' });
      });
    };
    const remind: MiniGame['requestSubscribeMessage'] = ({ tmplIds, success, fail }) => {
      if (this.agrees()) success?.(Object.fromEntries(tmplIds.map((id) => [id, this.agrees() ? 'accept' : 'reject'])));
      else fail?.({ errMsg: 'refused', errCode: this.agrees() ? 4003 : 20004 });
    };
    if (this.name === 'wechat') return { ...common, shareAppMessage: share, requestSubscribeMessage: remind };
    if (this.name === 'qq') {
      const actions = { saveAppToDesktop: ask({}), addColorSign: ask({}), subscribeAppMsg: ask({}) };
      return { ...common, ...actions, shareAppMessage: share };
    }
    if (this.name === 'douyin') {
      return {
        ...common,
        shareAppMessage: share,
        getGameRecorderManager: () => this.createRecorder(),
        requestSubscribeMessage: remind,
        addShortcut: ask({}),
        checkScene: ask({ isExist: true }),
        navigateToScene: ask({}),
      };
    }
    const quick = { setClipboardData: ask({}) } satisfies QuickGame;
    return this.name === 'huawei' ? { ...quick, hasShortcutInstalled: ask(false), installShortcut: ask({}) } : quick;
  }

  private createRecorder(): Recorder {
    let onStart = () => {};
    let onStop: Parameters<Recorder['onStop']>[0] = () => {};
    return {
      onStart: (listener) => {
        onStart = listener;
      },
      onStop: (listener) => {
        onStop = listener;
      },
      start: () => onStart(),
      stop: () => void this.game?.host.clock.after(VIDEO_STORAGE_MS, () => onStop({ videoPath: 'video.mp4' })),
    };
  }

  private createMachine(game: HeadlessGame): Partial<Machine> {
    const { store, clock } = game.host;
    const fetch = async (url: string): Promise<FileReply> => {
      await game.requestFile(url);
      const path = url.slice(SERVER.length).replace('/assets/', '');
      return this.changeReply({ status: 200, bytes: new Uint8Array(this.environment.read(path)) }, url);
    };
    const sounds = new PhoneSounds(
      clock.after,
      (address) => address.startsWith(SERVER) || this.files.has(address),
      MAX_SOUNDS[this.name] ?? Number.POSITIVE_INFINITY,
    );
    this.sounds = sounds;
    const startTime = clock.now();
    const isScreenSettled = () => this.name !== 'wechat' || clock.now() > startTime + UNSETTLED_MS;
    const downloadFile: Machine['downloadFile'] = ({ url, success, fail }) => {
      fetch(url).then(
        ({ status, bytes }) => {
          const tempFilePath = `http://tmp/${++this.temporaryFiles}`;
          this.files.set(tempFilePath, bytes);
          success({ statusCode: status, tempFilePath });
        },
        (error: Error) => fail({ errMsg: error.message }),
      );
      return undefined;
    };
    const machine: Partial<Machine> = {
      getSystemInfoSync: () =>
        isScreenSettled()
          ? { windowWidth: WINDOW_WIDTH, windowHeight: WINDOW_HEIGHT }
          : { windowWidth: WINDOW_HEIGHT, windowHeight: WINDOW_WIDTH },
      ...(WITH_MENU_BUTTON.includes(this.name) && {
        getMenuButtonBoundingClientRect() {
          if (clock.now() === startTime) throw new Error('getMenuButtonBoundingClientRect:fail');
          return { bottom: isScreenSettled() ? MENU_BUTTON_BOTTOM : 0 };
        },
      }),
      onHide: (listener) => void this.hideListeners.push(() => listener(undefined)),
      onShow: (listener) => void this.showListeners.push(listener),
      getStorageSync: (key) => store.get(key) ?? '',
      setStorageSync: (key, text) => {
        if (this.isTextStorageFull) throw new Error('setStorageSync:fail exceed storage max size 10Mb');
        store.set(key, text);
      },
      removeStorageSync: (key) => store.remove(key),
      request: ({ url, success, fail }) => {
        fetch(url).then(
          ({ status, bytes }) => success({ statusCode: status, data: bytes.slice().buffer }),
          (error: Error) => fail({ errMsg: error.message }),
        );
        return undefined;
      },
      createImage: () => {
        const image = { width: 1024, height: 1024, onload() {}, onerror() {} };
        const load = async (address: string) => {
          if (!address.startsWith(SERVER)) return this.files.get(address);
          // vivo loads pictures only from the phone.
          return this.name === 'vivo' ? undefined : (await fetch(address)).bytes;
        };
        const set = (address: string) =>
          void load(address).then(
            (bytes) => (bytes && isPicture(bytes) ? image.onload() : image.onerror()),
            () => image.onerror(),
          );
        return Object.defineProperty(image, 'src', { set }) as unknown as HTMLImageElement;
      },
      ...(this.name in MAX_SOUNDS && { maxSounds: MAX_SOUNDS[this.name] }),
      createInnerAudioContext: () => sounds.create(),
      ...(WITH_CALL_EVENTS.includes(this.name) && {
        onAudioInterruptionEnd: (listener) => void this.soundListeners.push(listener),
      }),
    };
    if (this.name === 'oppo') return machine;
    if (this.name === 'vivo') return { ...machine, downloadFile };
    return {
      ...machine,
      env: { USER_DATA_PATH: DATA_FOLDER },
      getFileSystemManager: () => this.fileSystem,
      downloadFile,
    };
  }

  private readonly fileSystem: RuntimeFiles = {
    readdirSync: (folder) =>
      [...this.files.keys()].filter((path) => path.startsWith(folder)).map((path) => path.slice(folder.length)),
    mkdirSync: () => {},
    saveFileSync: (from, to) => {
      if (this.isFileStorageFull)
        throw new Error(`saveFileSync:fail ${STORAGE_FULL[this.name] ?? STORAGE_FULL.wechat}`);
      this.files.set(to, this.files.get(from) ?? new Uint8Array());
      this.files.delete(from);
    },
    unlinkSync: (path) => {
      if (!this.files.delete(path)) throw new Error(MISSING_FILE.errMsg);
    },
    statSync: () => ({ lastAccessedTime: 0 }),
    readFile: ({ filePath, success, fail }) => {
      const file = this.files.get(filePath);
      if (file) success({ data: file.slice().buffer });
      else fail(MISSING_FILE);
    },
  };
}

/** False for error messages in JSON or HTML. */
const isPicture = (bytes: Uint8Array): boolean =>
  bytes.length > 0 && !'{<'.includes(String.fromCharCode(bytes[0] ?? 0));
