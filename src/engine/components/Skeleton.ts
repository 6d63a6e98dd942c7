import type { SpineData } from '../assets/assets';
import { Component } from '../Component';
import { component, drawn } from '../metadata';

/** How an awaited animation ended. */
export type AnimationEnd = 'finished' | 'stopped' | 'missing' | 'destroyed';

/** One animation at one time, applied with a weight from 0 to 1. */
export interface Pose {
  readonly animation: string;
  /** Seconds from the animation's start. */
  readonly time: number;
  readonly weight: number;
}

/**
 * Plays the animations of a skeleton on one track. Time, completions and events come from the data alone, so that all
 * goes on without a renderer; that one puts the skeleton into its setup pose, then applies `poses` in their order.
 */
@component('Skeleton', { single: true })
export class Skeleton extends Component {
  @drawn data: SpineData | undefined = undefined;
  @drawn skin = 'default';
  @drawn premultipliedAlpha = true;
  @drawn color = 0xffffff;

  get poses(): readonly Pose[] {
    return [];
  }
}
