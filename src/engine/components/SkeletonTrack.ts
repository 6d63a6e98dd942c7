import type { SpineData } from '../assets/assets';
import type { Pose } from './Skeleton';

interface Entry {
  readonly animation: string;
  readonly loop: boolean;
  /** Seconds in this loop; its events are told up to there, and below 0 none are. */
  time: number;
  loops: number;
  ended: boolean;
  /** Its first end was told already, when there was nothing to play yet. */
  isCompletionReported: boolean;
}

export interface TrackListener {
  complete(animation: string): void;
  /** True stands still at this very moment. */
  event(event: string, animation: string): boolean;
}

const entry = (animation: string, loop: boolean): Entry => ({
  animation,
  loop,
  time: -1,
  loops: 0,
  ended: false,
  isCompletionReported: false,
});

/** The one track of a skeleton: the current animation, those that follow it, and the one that fades away. */
export class SkeletonTrack {
  /** Seconds in which one animation fades into the next. */
  mix = 0;
  private data: SpineData | undefined;
  private current: Entry | undefined;
  private queue: Entry[] = [];
  private pose: Omit<Pose, 'weight'> | undefined;
  private fading: (Omit<Pose, 'weight'> & { elapsed: number }) | undefined;

  get animation(): string {
    return this.current?.animation ?? '';
  }

  /** Seconds over all loops. */
  get time(): number {
    const { current } = this;
    return current ? current.loops * this.durationOf(current.animation) + Math.max(0, current.time) : 0;
  }

  /** Nothing moves before the next animation is set. */
  get isResting(): boolean {
    return (!this.current || this.current.ended) && !this.queue.length && !this.fading;
  }

  /** Somebody may wait for the end of what is played now. */
  get isUnfinished(): boolean {
    return this.current !== undefined && !this.current.ended && !this.current.loop;
  }

  durationOf(animation: string): number {
    return this.data?.animations.get(animation)?.duration ?? 0;
  }

  /** Data that comes late begins what was asked for before; other data begins with nothing. */
  setData(data: SpineData | undefined): void {
    const earlier = this.data === undefined ? this.current : undefined;
    this.data = data;
    this.forgetPose();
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

  /** The pose stays. */
  clear(): void {
    this.current = undefined;
    this.queue = [];
    this.fading = undefined;
  }

  forgetPose(): void {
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

  /** Moves on and tells what happens on the way, in its order; a listener may set another animation. */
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
      const from = Math.max(0, now.time);
      const to = Math.min(from + left, duration);
      left -= to - from;
      if (this.emitEvents(now, to, listener)) return;
      this.setTime(now, to);
      if (to < duration) return;
      this.endLoop(now, duration);
      if (!now.isCompletionReported) listener.complete(now.animation);
      now.isCompletionReported = false;
      if (this.current !== now) return;
    }
  }

  /** True when the rest of the time is not for this animation any more. */
  private emitEvents(now: Entry, to: number, listener: TrackListener): boolean {
    for (const { time, name } of this.data?.animations.get(now.animation)?.events ?? []) {
      if (time <= now.time || time > to) continue;
      this.setTime(now, time);
      if (listener.event(name, now.animation) || this.current !== now) return true;
    }
    return false;
  }

  private endLoop(now: Entry, duration: number): void {
    // What takes no time, or does not exist, has nothing to repeat.
    now.ended = !now.loop || duration === 0 || this.queue.length > 0;
    if (now.ended) return;
    now.loops++;
    now.time = -1;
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
