import type { SpriteFrame, TexturePage } from './assets/assets';
import type { Emitter } from './Emitter';
import type { Size } from './math';
import type { Node } from './Node';

/** Draws what changed on the tree; the tree knows nothing of it. */
export interface Renderer {
  /** Once a frame, after everything else. */
  draw(root: Node): void;
  /** The machine has better things to do than to draw every frame. */
  savesPower?: boolean;
  /** The host itself shows all that the game would: until that changes nothing is drawn. */
  covered?: boolean;
  /** Draws a node and all below it at once into a picture of the visible size; giving its last reference back frees it. */
  capture(node: Node): SpriteFrame;
}

export interface TextStyle {
  readonly font: string;
  readonly size: number;
  readonly lineHeight: number;
  readonly bold: boolean;
  readonly letterSpacing: number;
}

/** Tells the size of a text without drawing it. */
export interface TextMeasurer {
  width(text: string, style: TextStyle): number;
}

/** Texts that outlive the page, limited to the game's own keys. */
export interface KeyValueStore {
  get(key: string): string | undefined;
  set(key: string, value: string): void;
  remove(key: string): void;
  clear(): void;
  /** False: the machine refused the text, which ends with this run. Machines that throw instead need not tell. */
  keeps?(key: string): boolean;
}

/** One playing sound of the host. */
export interface Voice {
  volume: number;
  readonly playing: boolean;
  pause(): void;
  resume(): void;
  stop(): void;
}

export interface VoiceOptions {
  readonly loop: boolean;
  readonly volume: number;
  /** 1, as it was written, when nothing is said; 2 is twice as fast and an octave higher. */
  readonly rate?: number;
  readonly onEnd?: () => void;
}

export interface Sound {
  /** Starts a decoded clip; nothing when sound is not allowed yet. */
  play(clip: unknown, options: VoiceOptions): Voice | undefined;
  /** False until the player has touched the page once. */
  readonly unlocked: boolean;
}

/** Wall-clock timers run on while a hidden page draws no frames. */
export interface WallClock {
  /** Milliseconds since 1970. */
  now(): number;
  /** Calls once after so many milliseconds; the result cancels it. */
  after(milliseconds: number, run: () => void): () => void;
}

/** The screen in the units of the device, and what of it the game may use. */
export interface ScreenInfo {
  /** Window size in the device's own units. */
  readonly window: Size;
  readonly pixelRatio: number;
  /** Distances of the safe area from the window's edges, in window units. */
  readonly insets: { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
}

/** A one-line text field that the host lays over the picture while the player types. */
export interface TextField {
  open(options: {
    readonly node: Node;
    readonly text: string;
    readonly maxLength: number;
    readonly onChange: (text: string) => void;
    readonly onClose: () => void;
    /** After it has closed by the key "Enter". */
    readonly onEnter?: () => void;
  }): () => void;
}

/** A skeleton as its files tell it. */
export interface SkeletonFiles {
  readonly json: unknown;
  /** Names the pictures on the pages. */
  readonly atlas: string;
  /** In the order in which the atlas names them. */
  readonly pages: readonly TexturePage[];
}

/** Fetches files and makes them into the host's own objects; each answer may be an error that says what is missing. */
export interface AssetSource {
  /** The folder of the bundles that came with the game, with a "/" at its end. */
  readonly root: string;
  /** Pictures may come as AVIF. */
  readonly takesAvif?: boolean;
  /** What came from there is damaged: the next answer is a new one, whatever was kept of it. */
  refetchNextTime?(url: string): void;
  text(url: string): Promise<string>;
  bytes(url: string): Promise<Uint8Array>;
  picture(url: string): Promise<TexturePage>;
  freePicture(page: TexturePage): void;
  /** A sound for `Sound.play`; `duration` is that of the piece itself, in seconds. */
  sound(url: string, duration: number): Promise<unknown>;
  /** What `SpineData.skeleton` holds. */
  skeleton(files: SkeletonFiles): unknown;
}

/** All that the engine and the game want from the machine they run on. */
export interface Host {
  readonly renderer?: Renderer;
  readonly measurer: TextMeasurer;
  readonly store: KeyValueStore;
  readonly clock: WallClock;
  readonly sound?: Sound;
  readonly textField?: TextField;
  readonly assets?: AssetSource;
  readonly screen: ScreenInfo;
  /** 'show', 'hide' of the whole app, and 'resize'. */
  readonly events: Emitter;
  log(level: 'debug' | 'info' | 'warn' | 'error', ...words: unknown[]): void;
}
