/*
 * Remembers the scale that the node has on load, and animates from 0 to it whenever the component
 * is enabled. Disabling stops the animation and restores that scale.
 */
import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';

const DURATION_SECONDS = 0.22;

/** Enlarges its node from 0 each time it becomes visible. */
@component('PopIn', { single: true })
export class PopIn extends Component {
  /** Seconds until the animation starts. */
  @stored delay = 0;
  private originalScale = { scaleX: 1, scaleY: 1 };

  override onLoad(): void {
    const { scaleX, scaleY } = this.node;
    this.originalScale = { scaleX, scaleY };
  }

  override onEnable(): void {
    const { node, originalScale } = this;
    node.scale = 0;
    // The component, not the node, is the target of the outer tween, so `onDisable` can stop it by
    // target without naming the node's other tweens.
    tween<PopIn>(this)
      .delay(this.delay)
      .parallel(tween(node).to(DURATION_SECONDS, originalScale, { easing: 'backOut' }))
      .start();
  }

  override onDisable(): void {
    engine.tweens.stopAllByTarget(this);
    Object.assign(this.node, this.originalScale);
  }
}
