import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';
import { RedDotManager } from './RedDotManager';
import type { RedDotType } from './RedDotType';

const RISE = 5;
/** A bounce and its pause fill four of these; each dot begins at another one than the dot before it. */
const BEAT = 0.5;
let bounces = 0;

/** The small marker on a button that tells of something waiting; it shows while one of its types is due. */
@component('RedDot')
export class RedDot extends Component {
  /** In the order in which they are asked. */
  @stored types: readonly RedDotType[] = [];
  @stored id = '';
  /** Whether it bounces. */
  @stored isShow = true;
  /** Known one frame after the start: before that the dot is still being placed, and stands still. */
  private rest: Point | undefined;

  override start(): void {
    // Whoever makes the button may still set the types in this frame.
    this.node.active = false;
    this.scheduleOnce(0, () => this.begin());
  }

  override onDestroy(): void {
    this.stopAnimation();
    RedDotManager.unregisterRedDot(this.types, this);
  }

  resetShow(): void {
    const isDue = RedDotManager.getIsShowByTypes(this.types);
    this.node.active = isDue;
    if (!isDue) this.stopAnimation();
    else if (this.isShow && this.rest && !engine.tweens.isTweening(this.node)) this.showAmination();
  }

  /** Where the bounce returns to. */
  resetOrgPosition(point: Point = this.node.position): void {
    this.rest = { x: point.x, y: point.y };
  }

  add(type: RedDotType): void {
    RedDotManager.unregisterRedDot(this.types, this);
    this.types = [...this.types, type];
    this.registerAndRefresh();
  }

  clear(): void {
    RedDotManager.unregisterRedDot(this.types, this);
    this.types = [];
    this.resetShow();
  }

  registerAndRefresh(): void {
    RedDotManager.unregisterRedDot(this.types, this);
    RedDotManager.registerRedDot(this.types, this);
    this.resetShow();
  }

  showAmination(): void {
    this.stopAnimation();
    bounces = (bounces + 1) % 4;
    tween(this.node)
      .delay(bounces * BEAT)
      .call(() => this.bounce())
      .start();
  }

  stopAnimation(): void {
    engine.tweens.stopAllByTarget(this.node);
  }

  private bounce(): void {
    const { node } = this;
    const rest = this.rest ?? node.position;
    const up = { x: rest.x, y: rest.y + RISE };
    tween(node)
      .to(0.4, { scaleX: 1.3, scaleY: 0.7 })
      .parallel(tween(node).to(0.3, up, { easing: 'circOut' }), tween(node).to(0.15, { scaleX: 0.7, scaleY: 1.3 }))
      .parallel(
        tween(node).to(0.2, { x: rest.x, y: rest.y }, { easing: 'circIn' }),
        tween(node).delay(0.2).to(0.2, { scaleX: 1.3, scaleY: 0.7 }, { easing: 'backOut' }),
      )
      .to(0.15, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
      .delay(0.8)
      .repeatForever()
      .start();
  }

  /** It scales and bounces from the middle of its lower edge. */
  private begin(): void {
    const { node } = this;
    node.anchorX = 0.5;
    node.anchorY = 0;
    node.y -= node.height / 2;
    this.resetOrgPosition();
    this.registerAndRefresh();
  }
}
