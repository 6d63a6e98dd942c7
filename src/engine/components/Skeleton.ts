import type { SpineData } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn, stored } from '../metadata';
import { SkeletonTrack } from './SkeletonTrack';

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
 * What does not exist completes at once: a game that waits for an animation never stands still.
 */
@component('Skeleton', { single: true })
export class Skeleton extends Component {
  @drawn skin = 'default';
  @drawn premultipliedAlpha = true;
  @drawn color = 0xffffff;
  @stored timeScale = 1;
  @stored paused = false;
  /** Played when the skeleton is first shown, and whenever other data comes without an animation of its own. */
  @stored defaultAnimation = '';
  @stored loop = true;

  /** Hears each completion, at every loop, with the animation's name. Each writing replaces the former listener. */
  onComplete: ((animation: string) => void) | undefined;
  /** Hears the events of animations. */
  onEvent: ((event: string, animation: string) => void) | undefined;

  private readonly track = new SkeletonTrack();
  private currentData: SpineData | undefined;
  private resolvePlay: ((end: AnimationEnd) => void) | undefined;
  private removeStepListener: (() => void) | undefined;

  /** May come late: an animation that was asked for before begins with it. Other data begins with nothing. */
  @stored
  get data(): SpineData | undefined {
    return this.currentData;
  }

  set data(data: SpineData | undefined) {
    if (this.currentData === data) return;
    this.currentData = data;
    this.track.setData(data);
    this.redraw();
    if (this.state.running) this.playDefault();
  }

  /** Seconds in which one animation fades into the next. */
  @stored
  get mix(): number {
    return this.track.mix;
  }

  set mix(seconds: number) {
    this.track.mix = seconds;
  }

  /** Name of the current animation; "" for none. */
  get animation(): string {
    return this.track.animation;
  }

  /** Seconds since the current animation began, over all its loops. */
  get trackTime(): number {
    return this.track.time;
  }

  get poses(): readonly Pose[] {
    return this.track.poses;
  }

  has(animation: string): boolean {
    return this.currentData?.animations.has(animation) ?? false;
  }

  /** Seconds; 0 for one that does not exist. */
  durationOf(animation: string): number {
    return this.track.durationOf(animation);
  }

  /** Starts an animation from its beginning, and forgets those that were to follow. */
  setAnimation(animation: string, loop = false): void {
    this.endPlay('stopped');
    if (!this.isValid) return;
    this.track.set(animation, loop);
    this.redraw();
    if (this.has(animation)) return;
    const what = this.currentData
      ? `"${this.currentData.path}" has no animation "${animation}"`
      : `no data for "${animation}" yet`;
    engine.host.log('warn', `The skeleton on "${this.node.path}": ${what}; it counts as played.`);
    // Whoever sets an animation sets its listener right after.
    engine.scheduler.once(0, () => this.advance(0), this);
  }

  /** Follows the animations before it; a looping one gives way at the end of its loop. */
  addAnimation(animation: string, loop = false): void {
    if (this.track.animation) this.track.add(animation, loop);
    else this.setAnimation(animation, loop);
  }

  /** Plays an animation, and tells how it ended; a looping one "finishes" with its first loop. */
  play(animation: string, loop = false): Promise<AnimationEnd> {
    this.setAnimation(animation, loop);
    this.paused = false;
    if (!this.isValid) return Promise.resolve('destroyed');
    if (!this.has(animation)) return Promise.resolve('missing');
    return new Promise((resolve) => {
      this.resolvePlay = resolve;
      if (!this.state.running) engine.scheduler.once(0, () => this.endIfInactive(resolve), this);
    });
  }

  /** Plays an animation once, and rests in another one from then on, even when it was covered meanwhile. */
  playInto(animation: string, rest: string): Promise<AnimationEnd> {
    const end = this.play(animation);
    this.addAnimation(rest, true);
    return end;
  }

  /** Ends all animations; the skeleton keeps its pose until `setToSetupPose`. */
  clearTrack(): void {
    this.endPlay('stopped');
    this.track.clear();
  }

  setToSetupPose(): void {
    this.track.forgetPose();
    this.redraw();
  }

  /** Moves the animation on by so many of its seconds, also while paused. */
  advance(seconds: number): void {
    if (this.track.isResting) return;
    this.track.advance(seconds, {
      complete: (animation) => {
        this.endPlay('finished');
        this.onComplete?.(animation);
      },
      event: (event, animation) => {
        const before = this.paused;
        this.onEvent?.(event, animation);
        return this.paused && !before;
      },
    });
    this.redraw();
  }

  override onEnable(): void {
    this.removeStepListener = engine.onStep((dt) => {
      if (!this.paused) this.advance(dt * this.timeScale);
    });
    this.playDefault();
  }

  /** What has been put away does not move: nobody waits for it. */
  override onDisable(): void {
    this.removeStepListener?.();
    this.endPlay(this.node.isValid ? 'stopped' : 'destroyed');
  }

  override onGone(): void {
    this.endPlay('destroyed');
    const { onComplete, animation } = this;
    this.onComplete = undefined;
    this.onEvent = undefined;
    // A game that waits for the end of an animation goes on without the skeleton.
    if (onComplete && this.track.isUnfinished) engine.scheduler.once(0, () => onComplete(animation));
  }

  /** One that sleeps moves no more than one that is put away. Many are set to play a moment before they show. */
  private endIfInactive(resolve: (end: AnimationEnd) => void): void {
    if (!this.state.running && this.resolvePlay === resolve) this.endPlay('stopped');
  }

  private playDefault(): void {
    if (this.defaultAnimation && this.currentData && !this.track.animation)
      this.setAnimation(this.defaultAnimation, this.loop);
  }

  private endPlay(end: AnimationEnd): void {
    const resolve = this.resolvePlay;
    this.resolvePlay = undefined;
    resolve?.(end);
  }
}
