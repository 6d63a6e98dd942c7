import type { SpineData } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import { component, drawn, stored } from '../metadata';
import { SkeletonTrack } from './SkeletonTrack';

/** Result of `play()`. "missing" if the skeleton has no such animation. */
export type AnimationEnd = 'finished' | 'stopped' | 'missing' | 'destroyed';

/**
 * An animation at one moment. To blend two animations, `weight` says how much this pose replaces the one before it,
 * from 0 to 1.
 */
export interface Pose {
  readonly animation: string;
  /** Position in the animation, in seconds from its start. */
  readonly time: number;
  readonly weight: number;
}

/**
 * Plays the animations of a skeleton. Durations and events come from `data`, so no renderer is needed for them. The
 * renderer resets the skeleton and then applies `poses` in their order.
 * An animation that does not exist ends in the next frame at the latest, so that code that waits for its end can
 * continue.
 */
@component('Skeleton', { single: true })
export class Skeleton extends Component {
  @drawn skin = 'default';
  @drawn premultipliedAlpha = true;
  @drawn color = 0xffffff;
  @stored timeScale = 1;
  @stored paused = false;
  /** Played when the component is enabled or gets new `data`, if there is no current animation. */
  @stored defaultAnimation = '';
  @stored loop = true;

  /**
   * Called with the animation's name each time the animation has reached its end. Also called if the animation does not
   * exist, or if the skeleton is destroyed during an animation that is not repeated.
   * There can be only one listener.
   */
  onComplete: ((animation: string) => void) | undefined;
  onEvent: ((event: string, animation: string) => void) | undefined;

  private readonly track = new SkeletonTrack();
  private currentData: SpineData | undefined;
  private resolvePlay: ((end: AnimationEnd) => void) | undefined;
  private removeStepListener: (() => void) | undefined;

  /**
   * The skeleton and its animations. `setAnimation()` can be called before there is data: then the animation starts
   * when the data is set. Replacing the data removes the current animation.
   */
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

  /** Duration in seconds of the transition from one animation to the next. */
  @stored
  get mix(): number {
    return this.track.mix;
  }

  set mix(seconds: number) {
    this.track.mix = seconds;
  }

  /** Name of the current animation, even if it has ended. "" if there is none. */
  get animation(): string {
    return this.track.animation;
  }

  /** Played time of the current animation in seconds, including all repetitions. */
  get trackTime(): number {
    return this.track.time;
  }

  get poses(): readonly Pose[] {
    return this.track.poses;
  }

  has(animation: string): boolean {
    return this.currentData?.animations.has(animation) ?? false;
  }

  /** Duration in seconds, or 0 if the animation does not exist. */
  durationOf(animation: string): number {
    return this.track.durationOf(animation);
  }

  /** Starts an animation. Removes those that were added with `addAnimation`. */
  setAnimation(animation: string, loop = false): void {
    this.endPlay('stopped');
    if (!this.isValid) return;
    this.track.set(animation, loop);
    this.redraw();
    if (this.has(animation)) return;
    const what = this.currentData
      ? `"${this.currentData.path}" has no animation "${animation}"`
      : `no data for "${animation}" yet`;
    engine.host.log('warn', `The skeleton on "${this.node.path}": ${what}; it is skipped.`);
    // Calls `onComplete` for the missing animation later, because callers set `onComplete` only after this call.
    engine.scheduler.once(0, () => this.advance(0), this);
  }

  /** Plays an animation when the current one has ended. A repeated animation ends after its current repetition. */
  addAnimation(animation: string, loop = false): void {
    if (this.track.animation) this.track.add(animation, loop);
    else this.setAnimation(animation, loop);
  }

  /**
   * Plays an animation. The promise is resolved when the animation has been played once, even with `loop`, or when it
   * is stopped.
   */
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

  /**
   * Plays `animation` once and then repeats `rest`. If the node becomes inactive meanwhile, this continues when it is
   * active again.
   */
  playInto(animation: string, rest: string): Promise<AnimationEnd> {
    const end = this.play(animation);
    this.addAnimation(rest, true);
    return end;
  }

  /** Removes the current animation and the next ones. The skeleton keeps its pose. */
  clearTrack(): void {
    this.endPlay('stopped');
    this.track.clear();
  }

  setToSetupPose(): void {
    this.track.clearPose();
    this.redraw();
  }

  /** Advances the animation by this number of seconds, even if it is paused. */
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

  /** Resolves the promise of `play()`, because an inactive skeleton would not reach the end of the animation. */
  override onDisable(): void {
    this.removeStepListener?.();
    this.endPlay(this.node.isValid ? 'stopped' : 'destroyed');
  }

  override afterDestroy(): void {
    this.endPlay('destroyed');
    const { onComplete, animation } = this;
    this.onComplete = undefined;
    this.onEvent = undefined;
    // Calls the listener even though the skeleton is destroyed, because code may wait for the end of the animation.
    if (onComplete && this.track.isUnfinished) engine.scheduler.once(0, () => onComplete(animation));
  }

  /**
   * Resolves the promise of `play()` if the skeleton is inactive. Called shortly after `play()`, because many skeletons
   * become active in the meantime.
   */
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
