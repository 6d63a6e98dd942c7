import type { SpineAnimation } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { Skeleton } from '#engine/components/Skeleton';
import { component } from '#engine/metadata';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';

type SpineEvent = SpineAnimation['events'][number];

export interface PlayToState {
  readonly animationName: string;
  /**
   * Called at the event `eventName`, or at each end of the animation if there is no `eventName`. Also called if the
   * animation does not exist.
   */
  readonly completeFn?: () => void;
  /** The animation stops at this event. */
  readonly eventName?: string;
  /** Animation that is repeated afterwards. Not played after a stop at `eventName`. */
  readonly idleAnimation?: string;
  /** True if the animation starts again even if it is already playing. */
  readonly force?: boolean;
  readonly loop?: boolean;
}

/** Plays animations of the skeleton on the same node. It can also show a single pose. */
@component('SpineExtender', { single: true, order: -1, requires: [Skeleton] })
export class SpineExtender extends Component {
  get spine(): Skeleton {
    const spine = this.getComponent(Skeleton);
    if (!spine) throw new Error(`"${this.node.path}" has no skeleton.`);
    return spine;
  }

  isPlayingAnimation(name: string): boolean {
    return this.spine.animation === name;
  }

  getAnimationDuration(name: string): number {
    return this.animation(name)?.duration ?? 0;
  }

  eventsWithAnimationName(name: string): readonly SpineEvent[] {
    return this.animation(name)?.events ?? [];
  }

  eventWithNameFromAnimation(animation: string, eventName: string): SpineEvent | undefined {
    return this.eventsWithAnimationName(animation).find((event) => event.name === eventName);
  }

  /**
   * Shows the pose that the animation has at the event `eventName`, without playing the animation. Does nothing if the
   * event does not exist.
   */
  setToState(animation: string, eventName: string): void {
    const event = this.eventWithNameFromAnimation(animation, eventName);
    if (event) this.setToStateWithEvent(animation, event);
  }

  setToStateWithEvent(animation: string, event: SpineEvent): void {
    this.freeze(animation, event.time);
  }

  playAnimationToState(options: PlayToState): void {
    const { animationName, completeFn, eventName, idleAnimation, force = false, loop = false } = options;
    const { spine } = this;
    if (!this.animation(animationName)) {
      // Calls `completeFn` although nothing is played, because the caller may be waiting for it.
      Logger.warn(`"${this.node.path}" has no animation "${animationName}".`);
      if (idleAnimation) spine.setAnimation(idleAnimation, true);
      completeFn?.();
      return;
    }
    if (!this.isPlayingAnimation(animationName) || force) spine.setAnimation(animationName, loop);
    spine.paused = false;
    spine.onComplete = undefined;
    spine.onEvent = undefined;
    if (eventName) {
      spine.onEvent = (event) => {
        if (event !== eventName) return;
        completeFn?.();
        spine.paused = true;
      };
      return;
    }
    spine.onComplete = (completed) => {
      if (completed === animationName) completeFn?.();
    };
    if (idleAnimation) spine.addAnimation(idleAnimation, true);
  }

  setToAnimationStartPose(animation: string): void {
    this.freeze(animation, 0);
  }

  playAnimationFromEvent(animation: string, eventName: string): void {
    const { spine } = this;
    spine.setToSetupPose();
    spine.setAnimation(animation, false);
    spine.advance(this.eventWithNameFromAnimation(animation, eventName)?.time ?? 0);
  }

  pause(): void {
    this.spine.paused = true;
  }

  resume(delay = 0): void {
    const go = () => {
      if (this.isValid) this.spine.paused = false;
    };
    if (delay > 0) ports.clock.after(delay * 1000, go);
    else go();
  }

  private animation(name: string): SpineAnimation | undefined {
    return this.spine.data?.animations.get(name);
  }

  private freeze(animation: string, time: number): void {
    const { spine } = this;
    spine.setToSetupPose();
    spine.setAnimation(animation, false);
    spine.paused = false;
    spine.advance(time);
    spine.paused = true;
  }
}
