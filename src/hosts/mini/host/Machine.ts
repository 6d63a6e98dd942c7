/**
 * A touch. `clientX` and `clientY` are measured from the top left corner of the runtime's window. `Machine` reports
 * them in logical pixels.
 */
export interface RuntimeTouch {
  readonly identifier: number;
  readonly clientX: number;
  readonly clientY: number;
}

type AddListener<Data> = (listener: (event: Data) => void) => void;
export interface RuntimeTouchEvent {
  readonly changedTouches: readonly RuntimeTouch[];
  /** All fingers that are on the screen now. */
  readonly touches?: ArrayLike<Pick<RuntimeTouch, 'identifier'>>;
}
export type AddTouchListener = AddListener<RuntimeTouchEvent>;

export interface RuntimeSocket {
  onOpen: AddListener<unknown>;
  onMessage: AddListener<{ readonly data: string | ArrayBuffer }>;
  onClose: AddListener<{ readonly code?: number; readonly reason?: string }>;
  onError: AddListener<{ readonly errMsg?: string }>;
  send(options: { readonly data: string | ArrayBuffer }): void;
  close(options: { readonly code?: number; readonly reason?: string }): void;
}

export interface RuntimeSound {
  src: string;
  loop: boolean;
  volume: number;
  playbackRate?: number;
  play(): void;
  pause(): void;
  stop(): void;
  /** Missing on vivo, like `onError`. */
  destroy?(): void;
  onEnded: AddListener<void>;
  onError?: AddListener<{ readonly errMsg?: string }>;
}

export interface RuntimeReply {
  readonly statusCode: number;
  readonly data: string | ArrayBuffer;
  readonly header?: Readonly<Record<string, string>>;
}

export interface RuntimeDownload {
  abort?(): void;
  onProgressUpdate?: AddListener<unknown>;
}

/** The runtime's file system. The synchronous calls throw if they fail. */
export interface RuntimeFiles {
  /** OPPO's version 1090 may return undefined. */
  readdirSync(folder: string): readonly string[] | undefined;
  mkdirSync(folder: string, withParents: boolean): void;
  /** Moves a downloaded file from its temporary path to a permanent one. */
  saveFileSync(from: string, to: string): unknown;
  unlinkSync(path: string): void;
  statSync(path: string): { readonly lastAccessedTime: number };
  readFile(options: {
    readonly filePath: string;
    readonly success: (file: { readonly data: ArrayBuffer }) => void;
    readonly fail: (error: { readonly errMsg?: string }) => void;
  }): void;
}

/**
 * The functions that the host needs from a runtime, in the form in which WeChat offers them. The files in the folder
 * `machines` adapt runtimes that differ.
 */
export interface Machine {
  getSystemInfoSync(): {
    readonly windowWidth: number;
    readonly windowHeight: number;
    readonly pixelRatio?: number;
    readonly platform?: string;
    readonly safeArea?: Readonly<Record<'left' | 'top' | 'right' | 'bottom', number>>;
  };
  /** Returns the position of the runtime's own menu button, which covers the top right corner of the game. */
  getMenuButtonBoundingClientRect?(): { readonly bottom: number };
  /** The same on Douyin. */
  getMenuButtonLayout?(): { readonly bottom: number };
  /** The first call returns the canvas of the screen. */
  createCanvas(): HTMLCanvasElement;
  createImage(): HTMLImageElement;
  onTouchStart: AddTouchListener;
  onTouchMove: AddTouchListener;
  onTouchEnd: AddTouchListener;
  onTouchCancel: AddTouchListener;
  onShow?: AddListener<unknown>;
  onHide?: AddListener<unknown>;
  onWindowResize?: AddListener<unknown>;
  /** Called for errors that no code has caught. Some runtimes report only the message. */
  onError?: AddListener<{ readonly message?: string; readonly stack?: string } | string>;
  onUnhandledRejection?: AddListener<{ readonly reason?: unknown }>;
  getStorageSync(key: string): unknown;
  setStorageSync(key: string, value: string): void;
  removeStorageSync(key: string): void;
  getStorageInfoSync(): { readonly keys: readonly string[] };
  request(options: {
    readonly url: string;
    readonly method: string;
    readonly header?: Readonly<Record<string, string>>;
    readonly data?: string;
    readonly dataType: 'other';
    readonly responseType: 'arraybuffer';
    readonly success: (reply: RuntimeReply) => void;
    readonly fail: (error: { readonly errMsg?: string }) => void;
  }): { abort(): void } | undefined;
  readonly env?: { readonly USER_DATA_PATH?: string };
  getFileSystemManager?(): RuntimeFiles;
  downloadFile?(options: {
    readonly url: string;
    readonly success: (reply: { readonly statusCode: number; readonly tempFilePath?: string }) => void;
    /** Huawei calls it with a text instead of an object. */
    readonly fail: (error: { readonly errMsg?: string } | string) => void;
  }): RuntimeDownload | undefined;
  /** Missing if the runtime offers only the global `WebSocket` of the web. */
  connectSocket?(options: { readonly url: string }): RuntimeSocket;
  /** How many sounds can play at once. Unlimited if missing. */
  readonly maxSounds?: number;
  createInnerAudioContext?(): RuntimeSound;
  /** Called when sounds can be played again after a call, an alarm or a video. Only documented for WeChat and QQ. */
  onAudioInterruptionEnd?: AddListener<unknown>;
  showKeyboard?(options: {
    readonly defaultValue: string;
    readonly maxLength: number;
    readonly multiple: boolean;
    readonly confirmHold: boolean;
    readonly confirmType: string;
  }): void;
  hideKeyboard?(options: object): void;
  onKeyboardInput?: AddListener<{ readonly value: string }>;
  offKeyboardInput?: AddListener<{ readonly value: string }>;
  onKeyboardComplete?: AddListener<{ readonly value?: string }>;
  offKeyboardComplete?: AddListener<{ readonly value?: string }>;
}
