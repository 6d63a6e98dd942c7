import type { SpriteFrame } from '../assets/assets';
import type { easings } from '../easing';

export type ClipValue = number | boolean | string | SpriteFrame | undefined;

export interface ClipKey {
  /** Seconds. */
  readonly time: number;
  readonly value: ClipValue;
  /** How it goes on from here to the next key; numbers only. Without one they jump. */
  readonly easing?: keyof typeof easings | undefined;
}

/** One property of a node or of a component over time. */
export interface ClipTrack {
  /** "a/b" below the player's node; the node itself when missing. */
  readonly path?: string | undefined;
  /** Registered name; a property of the node when missing. */
  readonly component?: string | undefined;
  readonly property: string;
  readonly keys: readonly ClipKey[];
}

export interface ClipEvent {
  readonly time: number;
  /** Called on the first component of the player's node that has it. */
  readonly method: string;
  readonly args?: readonly (string | number)[] | undefined;
}

/** A keyframe animation as data. */
export interface Clip {
  readonly name: string;
  readonly duration: number;
  readonly loop?: boolean | undefined;
  readonly tracks: readonly ClipTrack[];
  readonly events?: readonly ClipEvent[] | undefined;
}
