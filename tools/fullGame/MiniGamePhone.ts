import type { Machine, RuntimeFiles, RuntimeSound } from '#hosts/mini/host/Machine';
import type { MiniGame, Recorder } from '#hosts/mini/MiniGame';
import type { QuickGame } from '#hosts/mini/QuickGame';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import type { RuntimeName } from './runtimes';

const SERVER = 'https://game.example';
const DATA_FOLDER = 'wxfile://usr';
const SOUND_MS = 1000;
/** Time that the player needs to choose a friend. */
const SHARE_MS = 6000;
const MISSING_FILE = { errMsg: 'no such file or directory' };
/** Error of Douyin if the game does not share during the end of a touch. */
const SHARED_WITHOUT_TOUCH = { errMsg: 'shareAppMessage:fail no touch has ended', errNo: 21102 };
/** Milliseconds until a recorded video is stored. */
const VIDEO_STORAGE_MS = 200;

/** An answer of the server for files. */
export interface FileReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

type Listener<Event> = (event: Event) => void;

/** A sound of the runtime. A call pauses it. */
interface PhoneSound extends RuntimeSound {
  isPlaying: boolean;
}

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
  private game: HeadlessGame | undefined;
  private temporaryFiles = 0;
  private readonly sounds = new Set<PhoneSound>();
  private showListeners: Listener<LaunchOptions>[] = [];
  private networkListeners: Listener<{ readonly networkType: string }>[] = [];
  private soundListeners: Listener<unknown>[] = [];

  constructor(
    private readonly name: RuntimeName,
    private readonly environment: GameEnvironment,
  ) {}

  /** Lets the game use the storage and the sounds of this phone. Call it before the game starts. */
  async connect(game: HeadlessGame): Promise<void> {
    this.game = game;
    this.lastOptions = this.launchOptions;
    this.sounds.clear();
    [this.showListeners, this.networkListeners, this.soundListeners] = [[], [], []];
    const { MiniAssets } = await import('#hosts/mini/host/MiniAssets');
    const { MiniSound } = await import('#hosts/mini/host/MiniSound');
    const { createRuntimeStorage } = await import('#hosts/mini/host/runtimeStorage');
    const { StoredTexts } = await import('#hosts/StoredTexts');
    const { connectPorts } = await import('#framework/host/ports');
    const machine = this.createMachine(game) as Machine;
    const assets = new MiniAssets(SERVER, machine);
    const store = new StoredTexts(createRuntimeStorage(machine), (text, error) => game.host.log('warn', text, error));
    Object.assign(game.host, { assets, store, sound: new MiniSound(machine) });
    connectPorts({ downloads: assets.storedFiles });
  }

  /** Hides the game, as when the player opens another app. */
  hide(): void {
    this.game?.hide();
  }

  /**
   * Shows the game again. `options` describe the link or the icon with which the player has opened it. Without them,
   * WeChat repeats those of the last time.
   */
  show(options: LaunchOptions = this.name === 'wechat' ? this.lastOptions : {}): void {
    this.lastOptions = options;
    this.game?.host.events.emit('show');
    for (const listener of this.showListeners) listener(options);
  }

  /** Starts a call, which pauses all sounds. */
  beginCall(): void {
    for (const sound of this.sounds) sound.isPlaying = false;
    this.hide();
  }

  endCall(): void {
    this.show();
    for (const listener of this.soundListeners) listener(undefined);
  }

  setNetwork(networkType: 'wifi' | '4g' | 'none'): void {
    for (const listener of this.networkListeners) listener({ networkType });
  }

  /** True if music plays. */
  get hasMusic(): boolean {
    return [...this.sounds].some(({ loop, isPlaying }) => loop && isPlaying);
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
    const machine: Partial<Machine> = {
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
        const load = async (address: string) =>
          address.startsWith(SERVER) ? (await fetch(address)).bytes : this.files.get(address);
        const set = (address: string) =>
          void load(address).then(
            (bytes) => (bytes && isPicture(bytes) ? image.onload() : image.onerror()),
            () => image.onerror(),
          );
        return Object.defineProperty(image, 'src', { set }) as unknown as HTMLImageElement;
      },
      createInnerAudioContext: () => this.createSound(clock.after),
      onAudioInterruptionEnd: (listener) => void this.soundListeners.push(listener),
    };
    if (this.name === 'vivo' || this.name === 'oppo') return machine;
    return {
      ...machine,
      env: { USER_DATA_PATH: DATA_FOLDER },
      getFileSystemManager: () => this.fileSystem,
      downloadFile: ({ url, success, fail }) => {
        fetch(url).then(
          ({ status, bytes }) => {
            const tempFilePath = `http://tmp/${++this.temporaryFiles}`;
            this.files.set(tempFilePath, bytes);
            success({ statusCode: status, tempFilePath });
          },
          (error: Error) => fail({ errMsg: error.message }),
        );
        return undefined;
      },
    };
  }

  private readonly fileSystem: RuntimeFiles = {
    readdirSync: (folder) =>
      [...this.files.keys()].filter((path) => path.startsWith(folder)).map((path) => path.slice(folder.length)),
    mkdirSync: () => {},
    saveFileSync: (from, to) => {
      if (this.isFileStorageFull)
        throw new Error('saveFileSync:fail exceeded the maximum size of the file storage limit 200M');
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

  private createSound(after: (milliseconds: number, run: () => void) => void): RuntimeSound {
    let onEnded = () => {};
    let onError: Listener<{ readonly errMsg?: string }> = () => {};
    const { sounds } = this;
    const sound: PhoneSound = {
      src: '',
      loop: false,
      volume: 1,
      isPlaying: false,
      play: () => {
        const isMissing = !sound.src.startsWith(SERVER) && !this.files.has(sound.src);
        if (isMissing) {
          after(10, () => onError(MISSING_FILE));
          return;
        }
        sound.isPlaying = true;
        if (!sound.loop) after(SOUND_MS, () => sound.isPlaying && onEnded());
      },
      pause: () => void Object.assign(sound, { isPlaying: false }),
      stop: () => void Object.assign(sound, { isPlaying: false }),
      destroy: () => void sounds.delete(sound),
      onEnded: (listener) => {
        onEnded = listener;
      },
      onError: (listener) => {
        onError = listener;
      },
    };
    sounds.add(sound);
    return sound;
  }
}

/** False for error messages in JSON or HTML. */
const isPicture = (bytes: Uint8Array): boolean =>
  bytes.length > 0 && !'{<'.includes(String.fromCharCode(bytes[0] ?? 0));
