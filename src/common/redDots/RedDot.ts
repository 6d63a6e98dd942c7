import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { tween } from '#engine/Tween';
import { RedDotManager } from './RedDotManager';
import type { RedDotType } from './RedDotType';

const BOUNCE_HEIGHT = 5;
/**
 * Each red dot waits this much longer before its first bounce than the previous dot, so that they don't bounce
 * together. Every fourth dot does not wait, because one bounce with its pause lasts about four steps.
 */
const DELAY_STEP_SECONDS = 0.5;
let delaySteps = 0;

/**
 * The small mark on a button. It is visible while at least one of its `types` is due: something can be claimed or seen.
 */
@component('RedDot')
export class RedDot extends Component {
  @stored types: readonly RedDotType[] = [];
  @stored id = '';
  /** True if the dot bounces while it is visible. */
  @stored isShow = true;
  /** Position to which the dot returns after each bounce. undefined in the first frame. */
  private restPosition: Point | undefined;

  override start(): void {
    // Waits one frame, because the button may set `types` after it has added the dot.
    this.node.active = false;
    this.scheduleOnce(0, () => this.initialize());
  }

  override onDestroy(): void {
    this.stopAnimation();
    RedDotManager.unregisterRedDot(this.types, this);
  }

  resetShow(): void {
    const isDue = RedDotManager.getIsShowByTypes(this.types);
    this.node.active = isDue;
    if (!isDue) this.stopAnimation();
    else if (this.isShow && this.restPosition && !engine.tweens.isTweening(this.node)) this.showAmination();
  }

  /** Sets the position to which the dot returns after each bounce. */
  resetOrgPosition(point: Point = this.node.position): void {
    this.restPosition = { x: point.x, y: point.y };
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
    delaySteps = (delaySteps + 1) % 4;
    tween(this.node)
      .delay(delaySteps * DELAY_STEP_SECONDS)
      .call(() => this.bounce())
      .start();
  }

  stopAnimation(): void {
    engine.tweens.stopAllByTarget(this.node);
  }

  private bounce(): void {
    const { node } = this;
    const rest = this.restPosition ?? node.position;
    const up = { x: rest.x, y: rest.y + BOUNCE_HEIGHT };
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

  /** Moves the anchor to the middle of the lower edge, so that the dot is scaled from there. Then registers the dot. */
  private initialize(): void {
    const { node } = this;
    node.anchorX = 0.5;
    node.anchorY = 0;
    node.y -= node.height / 2;
    this.resetOrgPosition();
    this.registerAndRefresh();
  }
}
