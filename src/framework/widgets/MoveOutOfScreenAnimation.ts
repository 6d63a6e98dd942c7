import { Component } from '#engine/Component';
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import { distance, type Point, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { tween } from '#engine/Tween';

export interface MoveOutRequest {
  readonly destination: Point;
  readonly duration?: number;
  readonly animating?: boolean;
  readonly callback?: () => void;
}

/** Moves its node to a position outside the screen that the caller chooses, and back. */
@component('MoveOutOfScreenAnimation', { single: true })
export class MoveOutOfScreenAnimation extends Component {
  originPosition: Point = ZERO;

  override start(): void {
    this.updateOrigin();
  }

  /**
   * Moves the node to `destination`, and deactivates it there. If the node is not visible, does nothing and does not
   * call `callback`.
   */
  moveTo({ destination, duration = 0.2, animating, callback }: MoveOutRequest): void {
    const { node } = this;
    if (!node.activeInHierarchy) return;
    engine.tweens.stopAllByTarget(node);
    const arrive = () => {
      node.position = destination;
      node.active = false;
      callback?.();
    };
    if (animating) tween(node).to(duration, { x: destination.x, y: destination.y }).call(arrive).start();
    else arrive();
  }

  moveBack(animate: boolean, duration = 0.2, callback?: () => void): void {
    const { node } = this;
    engine.tweens.stopAllByTarget(node);
    const from = node.position;
    node.active = true;
    // The size of the screen may have changed, and with it the original position.
    if (this.getComponent(SafeArea) || this.getComponent(Widget)) this.updateOrigin();
    const { originPosition } = this;
    node.position = from;
    if (animate && distance(node.position, originPosition) > 0) {
      tween(node)
        .to(duration, { x: originPosition.x, y: originPosition.y })
        .call(() => callback?.())
        .start();
      return;
    }
    node.position = originPosition;
    callback?.();
  }

  private updateOrigin(): void {
    this.getComponent(SafeArea)?.updateArea();
    this.getComponent(Widget)?.updateAlignment();
    this.originPosition = this.node.position;
  }
}
