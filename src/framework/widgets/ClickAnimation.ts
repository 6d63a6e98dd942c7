import { Component } from '#engine/Component';
import { component } from '#engine/metadata';

/** Hides its node when an animation clip calls `onClickAnimationEnd`. */
@component('ClickAnimation')
export class ClickAnimation extends Component {
  onClickAnimationEnd(): void {
    this.node.active = false;
  }
}
