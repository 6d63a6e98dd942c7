import { Component } from '#engine/Component';
import { component } from '#engine/metadata';

/** Hides its node when a clip says so. */
@component('ClickAnimation')
export class ClickAnimation extends Component {
  onClickAnimationEnd(): void {
    this.node.active = false;
  }
}
