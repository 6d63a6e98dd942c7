import type { SpriteFrame } from '../assets/assets';
import type { easings } from '../easing';

export type ClipValue = number | boolean | string | SpriteFrame | undefined;

export interface ClipKey {
  /** Seconds since the start of the clip. */
  readonly time: number;
  readonly value: ClipValue;
  /**
   * Easing from this value to the next one. Without it, and for values that are not numbers, the property jumps to the
   * next value.
   */
  readonly easing?: keyof typeof easings | undefined;
}

/** The values of one property of a node or component over time. */
export interface ClipTrack {
  /**
   * Path of the changed node, relative to the node of the `ClipPlayer`, such as "a/b". undefined for that node itself.
   */
  readonly path?: string | undefined;
  /** Registered name of the component that has the property. undefined if the node itself has it. */
  readonly component?: string | undefined;
  readonly property: string;
  readonly keys: readonly ClipKey[];
}

export interface ClipEvent {
  readonly time: number;
  /**
   * Name of the method to call on a component of the `ClipPlayer`'s node. If several components have it, the first one
   * is used.
   */
  readonly method: string;
  readonly args?: readonly (string | number)[] | undefined;
}

/** An animation that changes properties of nodes and components over time. */
export interface Clip {
  readonly name: string;
  readonly duration: number;
  readonly loop?: boolean | undefined;
  readonly tracks: readonly ClipTrack[];
  readonly events?: readonly ClipEvent[] | undefined;
}
