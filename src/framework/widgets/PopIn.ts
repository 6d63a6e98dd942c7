import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';

const SECONDS = 0.22;

/** Lets its node pop up a moment after what it stands on, each time that is shown. */
@component('PopIn', { single: true })
export class PopIn extends Component {
  /** Seconds. */
  @stored delay = 0;
  private rest = { scaleX: 1, scaleY: 1 };

  override onLoad(): void {
    const { scaleX, scaleY } = this.node;
    this.rest = { scaleX, scaleY };
  }

  override onEnable(): void {
    const { node, rest } = this;
    node.scale = 0;
    tween<PopIn>(this)
      .delay(this.delay)
      .parallel(tween(node).to(SECONDS, rest, { easing: 'backOut' }))
      .start();
  }

  override onDisable(): void {
    engine.tweens.stopAllByTarget(this);
    Object.assign(this.node, this.rest);
  }
}
