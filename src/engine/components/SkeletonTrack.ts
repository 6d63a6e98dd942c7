import type { SpineData } from '../assets/assets';
import type { Pose } from './Skeleton';

interface Entry {
  readonly animation: string;
  readonly loop: boolean;
  /** Seconds since the start of this repetition. */
  time: number;
  /** Number of events that were sent in this repetition. */
  sentEvents: number;
  loops: number;
  ended: boolean;
  /**
   * True if `complete` was already called for this animation before the skeleton had data. Then the next call is
   * skipped.
   */
  isCompletionReported: boolean;
}

export interface TrackListener {
  complete(animation: string): void;
  /**
   * Called at an event of the animation. Returns true if the listener has paused the skeleton. Then `advance()` ends at
   * the time of the event.
   */
  event(event: string, animation: string): boolean;
}

const entry = (animation: string, loop: boolean): Entry => ({
  animation,
  loop,
  time: 0,
  sentEvents: 0,
  loops: 0,
  ended: false,
  isCompletionReported: false,
});

/** Plays the animations of a `Skeleton` one after another, and calculates its poses. */
export class SkeletonTrack {
  /** Duration in seconds of the transition from one animation to the next. */
  mix = 0;
  private data: SpineData | undefined;
  private current: Entry | undefined;
  private queue: Entry[] = [];
  private pose: Omit<Pose, 'weight'> | undefined;
  private fading: (Omit<Pose, 'weight'> & { elapsed: number }) | undefined;

  get animation(): string {
    return this.current?.animation ?? '';
  }

  /** Played time of the current animation in seconds, including all repetitions. */
  get time(): number {
    const { current } = this;
    return current ? current.loops * this.durationOf(current.animation) + current.time : 0;
  }

  /** True if `advance()` would change nothing. */
  get isResting(): boolean {
    return (!this.current || this.current.ended) && !this.queue.length && !this.fading;
  }

  /** True if the current animation is not repeated and has not ended yet. */
  get isUnfinished(): boolean {
    return this.current !== undefined && !this.current.ended && !this.current.loop;
  }

  durationOf(animation: string): number {
    return this.data?.animations.get(animation)?.duration ?? 0;
  }

  /**
   * Sets the data of the skeleton. An animation that was set before there was data starts now. Replacing other data
   * removes the current animation and the next ones.
   */
  setData(data: SpineData | undefined): void {
    const earlier = this.data === undefined ? this.current : undefined;
    this.data = data;
    this.clearPose();
    if (!earlier) {
      this.clear();
      return;
    }
    this.begin({ ...entry(earlier.animation, earlier.loop), isCompletionReported: earlier.ended });
  }

  set(animation: string, loop: boolean): void {
    this.queue = [];
    this.begin(entry(animation, loop));
  }

  add(animation: string, loop: boolean): void {
    this.queue.push(entry(animation, loop));
  }

  /** Removes the current animation and the next ones, but keeps `pose`. */
  clear(): void {
    this.current = undefined;
    this.queue = [];
    this.fading = undefined;
  }

  clearPose(): void {
    this.pose = undefined;
    this.fading = undefined;
  }

  get poses(): readonly Pose[] {
    const { pose, fading } = this;
    if (!pose) return [];
    if (!fading) return [{ ...pose, weight: 1 }];
    const { animation, time, elapsed } = fading;
    return [
      { animation, time, weight: 1 },
      { ...pose, weight: Math.min(1, elapsed / this.mix) },
    ];
  }

  /**
   * Advances the animation and calls the listener for events and completions, in the order of their times. The listener
   * can set another animation.
   */
  advance(seconds: number, listener: TrackListener): void {
    if (this.fading) {
      this.fading.elapsed += seconds;
      if (this.fading.elapsed >= this.mix) this.fading = undefined;
    }
    let left = seconds;
    while (this.current) {
      const now = this.current;
      if (now.ended) {
        const next = this.queue.shift();
        if (!next) return;
        this.begin(next);
        continue;
      }
      const duration = this.durationOf(now.animation);
      const to = Math.min(now.time + left, duration);
      left -= to - now.time;
      if (this.emitEvents(now, to, listener)) return;
      this.setTime(now, to);
      if (to < duration) return;
      this.endLoop(now, duration);
      if (!now.isCompletionReported) listener.complete(now.animation);
      now.isCompletionReported = false;
      if (this.current !== now) return;
    }
  }

  /**
   * Sends the events up to the time `to`. Returns true if the listener has paused the skeleton or ended the animation.
   */
  private emitEvents(now: Entry, to: number, listener: TrackListener): boolean {
    const events = this.data?.animations.get(now.animation)?.events ?? [];
    for (let next = events[now.sentEvents]; next && next.time <= to; next = events[now.sentEvents]) {
      now.sentEvents++;
      this.setTime(now, next.time);
      if (listener.event(next.name, now.animation) || this.current !== now) return true;
    }
    return false;
  }

  private endLoop(now: Entry, duration: number): void {
    // Repeating an animation with the duration 0 would be an endless loop. Animations that do not exist have this
    // duration, too.
    now.ended = !now.loop || duration === 0 || this.queue.length > 0;
    if (now.ended) return;
    now.loops++;
    now.time = 0;
    now.sentEvents = 0;
  }

  private begin(next: Entry): void {
    this.current = next;
    if (!this.data?.animations.has(next.animation)) return;
    if (this.mix > 0 && this.pose) this.fading = { ...this.pose, elapsed: 0 };
    this.pose = { animation: next.animation, time: 0 };
  }

  private setTime(now: Entry, time: number): void {
    now.time = time;
    if (this.data?.animations.has(now.animation)) this.pose = { animation: now.animation, time };
  }
}
