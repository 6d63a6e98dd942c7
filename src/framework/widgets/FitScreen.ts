import { Component } from '#engine/Component';
import { EngineEvent, engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { Logger } from '../host/Logger';
import { GameUtils } from '../utils/GameUtils';

/** Scales its node to the width or the height of the screen. */
@component('FitScreen', { single: true })
export class FitScreen extends Component {
  @stored fitWidth = false;
  @stored fitHeight = false;
  /** True if the component chooses between width and height, depending on the shape of the screen. */
  @stored auto = true;
  /** Largest allowed scale. */
  @stored limit = Number.MAX_VALUE;
  /** Added to the size of the screen before the scale is computed. */
  @stored delta: Point = { x: 0, y: 0 };
  /** Called one frame after the scale was computed. */
  onFitScaleChanged: (() => void) | undefined;
  private dirty = true;
  private fitted = { width: false, height: false };
  private currentScale: Point = { x: 1, y: 1 };

  get scale(): Point {
    return this.currentScale;
  }

  override onLoad(): void {
    engine.events.on(EngineEvent.Resize, this.fitAnew, this);
    this.fitAnew();
  }

  override onDestroy(): void {
    engine.events.off(EngineEvent.Resize, this.fitAnew, this);
  }

  override start(): void {
    this.updateFit();
  }

  override update(): void {
    if (this.fitWidth !== this.fitted.width || this.fitHeight !== this.fitted.height) this.dirty = true;
    this.updateFit();
  }

  decideFit(): void {
    this.fitWidth = GameUtils.isRoughiPad();
    this.fitHeight = !this.fitWidth;
  }

  updateFit(): void {
    const { node } = this;
    if (!this.dirty || !node.width || !node.height) return;
    const { width, height } = engine.screen.visibleSize;
    const x = (width + this.delta.x) / node.width;
    const y = (height + this.delta.y) / node.height;
    if (this.fitWidth || this.fitHeight) {
      node.scaleX = Math.min(this.limit, this.fitWidth ? x : y);
      node.scaleY = Math.min(this.limit, this.fitHeight ? y : x);
    }
    this.fitted = { width: this.fitWidth, height: this.fitHeight };
    this.currentScale = { x: node.scaleX, y: node.scaleY };
    this.dirty = false;
    this.scheduleOnce(0, () => this.onFitScaleChanged?.());
    Logger.info(`FitScreen: ${node.path}, scale: ${node.scaleX}, ${node.scaleY}`);
  }

  /** Called at the start, and when the size of the screen has changed. */
  private fitAnew(): void {
    this.dirty = true;
    if (this.auto) this.decideFit();
    this.updateFit();
  }
}
