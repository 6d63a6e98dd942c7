/*
 * Animates a number in a label and the scale of its node. `playAnimationWithInfo` stops what is
 * running, counts with a tween, brings the node back to its recorded scale and then calls
 * `complete`. `playScaleAnimation` enlarges the node, which stays large until the count ends or
 * `stop` is called.
 */
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { component } from '#engine/metadata';
import { type AnyTween, tween } from '#engine/Tween';

export interface LabelChangeInfo {
  readonly from: number;
  readonly to: number;
  /** In seconds. */
  readonly duration: number;
  readonly delay?: number;
  readonly formatter?: (value: number) => string;
  readonly complete?: () => void;
}

/** Counts the number in a label up or down. A new animation ends the previous one. */
@component('LabelChangeAnimation', { single: true, requires: [Label] })
export class LabelChangeAnimation extends Component {
  private originalScale = { x: 1, y: 1 };
  private animating = false;
  private counter: AnyTween | undefined;

  override onLoad(): void {
    this.record();
  }

  get isAnimating(): boolean {
    return this.animating;
  }

  /**
   * Call this only while the node is at rest, because an enlarged scale would be taken as the
   * original one.
   */
  record(): void {
    this.originalScale = { x: this.node.scaleX, y: this.node.scaleY };
  }

  async playAnimationWithInfo(info: LabelChangeInfo): Promise<void> {
    const { from, to, duration, delay = 0, formatter = String, complete } = info;
    const label = this.getComponent(Label);
    // This also stops the scale tween of the node, so `playScaleAnimation` has to be called after
    // this method, not before it.
    this.stop();
    this.animating = true;
    if (label) label.text = formatter(from);
    const counter = tween({ value: from })
      .delay(delay)
      .progress(duration, (ratio) => {
        // Rounds down: from 10 to 20, a ratio of 0.55 gives 15.5 and shows 15.
        if (label?.isValid) label.text = formatter(Math.floor(from + (to - from) * ratio));
      });
    this.counter = counter;
    // `counter` also serves as a token: after `stop` or a newer animation it differs, and this
    // call ends without `complete`.
    if ((await counter.finished()) !== 'finished' || this.counter !== counter || !this.isValid) return;
    const back = await tween(this.node)
      .to(0.1, { scaleX: this.originalScale.x, scaleY: this.originalScale.y })
      .finished();
    if (back !== 'finished' || this.counter !== counter) return;
    this.animating = false;
    complete?.();
  }

  async playScaleAnimation(delay = 0): Promise<void> {
    const { x, y } = this.originalScale;
    await tween(this.node)
      .delay(delay)
      .to(0.1, { scaleX: x * 1.2, scaleY: y * 1.2 })
      .finished();
  }

  stop(): void {
    this.animating = false;
    // The counting tween has its own target object, not the node, so it is stopped separately
    // below.
    engine.tweens.stopAllByTarget(this.node);
    const { counter } = this;
    this.counter = undefined;
    counter?.stop();
    this.node.scaleX = this.originalScale.x;
    this.node.scaleY = this.originalScale.y;
  }
}
