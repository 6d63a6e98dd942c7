/*
 * Turns the tracks of a clip into writer functions and calls them with the clip's time at each
 * engine step. `play` creates a run that holds the position, the writers and the resolver of the
 * promise, and the step listener added in `onEnable` moves it on through `advance`. Whichever way
 * a run finishes, `end` clears it and resolves its promise.
 */
import { Component } from '../Component';
import { engine } from '../Engine';
import { ease } from '../easing';
import { lerp } from '../math';
import { component, stored } from '../metadata';
import type { Clip, ClipTrack, ClipValue } from './Clip';
import type { AnimationEnd } from './Skeleton';

interface Playback {
  readonly clip: Clip;
  readonly writers: readonly ((time: number) => void)[];
  readonly resolve: (end: AnimationEnd) => void;
  time: number;
  /**
   * Time up to which events have been called. It starts at -1, so that an event at time 0 is still
   * called in the first step.
   */
  eventsUntil: number;
}

/**
 * Plays animation clips on its node and the descendants of this node, one clip at a time. A clip pauses while the node
 * is inactive.
 */
@component('ClipPlayer', { single: true })
export class ClipPlayer extends Component {
  @stored clips: readonly Clip[] = [];
  /** True to play the first clip when the node becomes active for the first time. */
  @stored playOnLoad = false;
  @stored speed = 1;
  paused = false;

  private run: Playback | undefined;
  private removeStepListener: (() => void) | undefined;

  /** Name of the current clip, or "" if there is none. */
  get playing(): string {
    return this.run?.clip.name ?? '';
  }

  /**
   * Plays a clip from the start, by default the first one. The promise is resolved when the clip ends or is stopped. A
   * clip with `loop` never ends by itself.
   */
  play(name = this.clips[0]?.name ?? ''): Promise<AnimationEnd> {
    // Comes first, so the previous clip ends even if the new name is not found.
    this.stop();
    if (!this.isValid) return Promise.resolve('destroyed');
    const clip = this.clips.find((each) => each.name === name);
    if (!clip) {
      engine.host.log('warn', `"${this.node.path}" has no clip "${name}"; it is skipped.`);
      return Promise.resolve('missing');
    }
    return new Promise((resolve) => {
      const writers = clip.tracks.map((track) => this.createWriter(clip, track));
      const run: Playback = { clip, writers, resolve, time: 0, eventsUntil: -1 };
      this.run = run;
      this.paused = false;
      // Shows the first values at once. Events at time 0 wait for the next step.
      for (const write of writers) write(0);
    });
  }

  /** Stops the clip. The nodes keep their current state. */
  stop(): void {
    this.end('stopped');
  }

  override onEnable(): void {
    this.removeStepListener = engine.onStep((dt) => {
      if (!this.paused) this.advance(dt * this.speed);
    });
  }

  override start(): void {
    if (this.playOnLoad && !this.run) void this.play();
  }

  override onDisable(): void {
    // The run is kept, so the clip continues from the same time when `onEnable` adds a listener
    // again.
    this.removeStepListener?.();
  }

  override afterDestroy(): void {
    this.end('destroyed');
  }

  private advance(seconds: number): void {
    let left = seconds;
    // One step can cover several rounds of a loop. With a duration of 2, a time of 1.5 and 1
    // second to go, the first pass writes at 2 and leaves 0.5, and the second writes at 0.5.
    for (let run = this.run; run; ) {
      const { clip, writers } = run;
      const to = Math.min(run.time + left, clip.duration);
      left -= to - run.time;
      run.time = to;
      for (const write of writers) write(to);
      for (const { time, method, args = [] } of clip.events ?? []) {
        if (time <= run.eventsUntil || time > to) continue;
        this.call(method, args);
        // The called method may have stopped this clip or started another, so the rest of this
        // step must not touch the new run.
        if (this.run !== run) return;
      }
      run.eventsUntil = to;
      if (to < clip.duration) return;
      if (!clip.loop) {
        this.end('finished');
        return;
      }
      run.time = 0;
      run.eventsUntil = -1;
      // A clip without duration uses up no time, so `left` would never shrink and the loop would
      // not end.
      if (left <= 0 || clip.duration <= 0) return;
    }
  }

  private end(how: AnimationEnd): void {
    const run = this.run;
    this.run = undefined;
    run?.resolve(how);
  }

  private call(method: string, args: readonly unknown[]): void {
    for (const each of this.node.components) {
      const run = (each as unknown as Record<string, unknown>)[method];
      if (typeof run !== 'function') continue;
      run.apply(each, args);
      return;
    }
    engine.host.log('warn', `A clip calls the method "${method}", but no component of "${this.node.path}" has it.`);
  }

  private createWriter(clip: Clip, { path, component: type, property, keys }: ClipTrack): (time: number) => void {
    const node = path ? this.node.child(path) : this.node;
    const target = (type ? node?.getComponent(type) : node) as unknown as Record<string, ClipValue> | undefined;
    if (!node || !target || !(property in target)) {
      const propertyPath = [path, type, property].filter(Boolean).join(' ');
      engine.host.log(
        'warn',
        `The clip "${clip.name}" of "${this.node.path}" changes "${propertyPath}", which does not exist.`,
      );
      // Only this track is skipped; the others still play.
      return () => undefined;
    }
    return (time) => {
      if (keys.length && node.isValid) target[property] = valueAt(keys, time);
    };
  }
}

/**
 * Needs keys in ascending order of time. Before the first key it returns the first value, and
 * after the last key the last value.
 */
function valueAt(keys: ClipTrack['keys'], time: number): ClipValue {
  const next = keys.findIndex((key) => key.time > time);
  const from = keys[next < 0 ? keys.length - 1 : Math.max(0, next - 1)];
  const to = keys[next];
  if (!from || !to || from === to) return from?.value;
  if (!from.easing || typeof from.value !== 'number' || typeof to.value !== 'number') return from.value;
  // The divisor is above 0, because `to` is later than `time` and `from` is not. With keys at 1
  // and 3, time 2 gives a progress of 0.5.
  return lerp(from.value, to.value, ease(from.easing, (time - from.time) / (to.time - from.time)));
}
