import { Component } from '#engine/Component';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { component } from '#engine/metadata';

/** Calls `completion` when an animation clip on the same node calls `onAnimationCompleted`. */
@component('AnimationComplete', { requires: [ClipPlayer] })
export class AnimationComplete extends Component {
  completion: (() => void) | undefined;

  onAnimationCompleted(): void {
    this.completion?.();
  }
}
