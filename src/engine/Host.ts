import type { SpriteFrame, TexturePage } from './assets/assets';
import type { Emitter } from './Emitter';
import type { Size } from './math';
import type { Node } from './Node';

/** Draws the scene tree. Implemented by the host. */
export interface Renderer {
  /** Called at the end of each frame. */
  draw(root: Node): void;
  /** True to draw fewer frames, so that the device has more time for other work, such as loading. */
  savesPower?: boolean;
  /** True while the host covers the whole game, for example with a loading screen. Nothing is drawn then. */
  covered?: boolean;
  /** True while the screen still shows an older frame, because the new one needs pictures that are being decoded. */
  readonly isLate?: boolean;
  /**
   * Draws a node with its descendants into a picture that is as large as the screen. The picture is freed when its last
   * reference is released.
   */
  capture(node: Node): SpriteFrame;
}

export interface TextStyle {
  readonly font: string;
  readonly size: number;
  readonly lineHeight: number;
  readonly bold: boolean;
  readonly letterSpacing: number;
}

/** Measures the width of texts in design units. */
export interface TextMeasurer {
  width(text: string, style: TextStyle): number;
}

/** Storage for strings on the device. Contains only the keys of the game. */
export interface KeyValueStore {
  get(key: string): string | undefined;
  set(key: string, value: string): void;
  remove(key: string): void;
  clear(): void;
  /**
   * Returns false if the device could not store the last value of this key. The value is then lost after a restart. A
   * host does not need this method if its `set()` throws in this case.
   */
  hasStored?(key: string): boolean;
}

/** A sound that was started. */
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
  /** Speed of the sound. 1 by default, 2 for twice as fast. */
  readonly rate?: number;
  readonly onEnd?: () => void;
}

export interface Sound {
  /** Starts a sound. Returns undefined if it cannot be played now. */
  play(clip: unknown, options: VoiceOptions): Voice | undefined;
  /** True if the device allows sound. Browsers allow it only after a touch or a key press. */
  readonly unlocked: boolean;
}

/** Real time, not game time. Its timers also run if no frames are drawn. */
export interface WallClock {
  /** Unix time in milliseconds. */
  now(): number;
  /** Calls `run` once after this time. Returns a function that cancels it. */
  after(milliseconds: number, run: () => void): () => void;
}

export interface ScreenInfo {
  /** Window size in units of the device, such as CSS pixels. */
  readonly window: Size;
  readonly pixelRatio: number;
  /** Distances from the window's edges to the safe area, in window units. */
  readonly insets: { readonly top: number; readonly right: number; readonly bottom: number; readonly left: number };
}

/** Opens the device's own text field or keyboard, with which the player types a text. */
export interface TextField {
  open(options: {
    readonly node: Node;
    readonly text: string;
    readonly maxLength: number;
    readonly onChange: (text: string) => void;
    readonly onClose: () => void;
    /** Called after `onClose` if the player has pressed Enter. Some hosts do not support this, so don't rely on it. */
    readonly onEnter?: () => void;
  }): () => void;
}

/** Contents of the files of a skeletal animation. */
export interface SkeletonFiles {
  readonly json: unknown;
  /** Text with the names of the pictures and their positions in the files of `pages`. */
  readonly atlas: string;
  /** Picture files, in the order in which `atlas` names them. */
  readonly pages: readonly TexturePage[];
}

/** Downloads files and converts them for the host. */
export interface AssetSource {
  /** Start of the URLs of all bundles that are part of the game, such as "assets/". */
  readonly root: string;
  /** True to load the AVIF file of a picture if there is one. */
  readonly takesAvif?: boolean;
  /** Called if the file was damaged, so that the next request does not get it from a cache. */
  refetchNextTime?(url: string): void;
  text(url: string): Promise<string>;
  bytes(url: string): Promise<Uint8Array>;
  picture(url: string): Promise<TexturePage>;
  freePicture(page: TexturePage): void;
  /**
   * Returns the sound for `Sound.play`. `duration` is its length in seconds, without silence that the encoder has
   * added.
   */
  sound(url: string, duration: number): Promise<unknown>;
  /** Returns the object for `SpineData.skeleton`. */
  skeleton(files: SkeletonFiles): unknown;
}

/**
 * The runtime that shows the game, such as a browser. The engine uses it for drawing, sound, storage, files and time.
 */
export interface Host {
  readonly renderer?: Renderer;
  readonly measurer: TextMeasurer;
  readonly store: KeyValueStore;
  readonly clock: WallClock;
  readonly sound?: Sound;
  readonly textField?: TextField;
  readonly assets?: AssetSource;
  readonly screen: ScreenInfo;
  /**
   * Sends "show" when the app comes to the foreground, "hide" when it goes to the background, and "resize" when
   * `screen` has changed.
   */
  readonly events: Emitter;
  log(level: 'debug' | 'info' | 'warn' | 'error', ...words: unknown[]): void;
}
