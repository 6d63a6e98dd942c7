import { Component } from '#engine/Component';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { component } from '#engine/metadata';

/** Tells its owner when a clip on the same node has ended; the clip calls it. */
@component('AnimationComplete', { requires: [ClipPlayer] })
export class AnimationComplete extends Component {
  completion: (() => void) | undefined;

  onAnimationCompleted(): void {
    this.completion?.();
  }
}
