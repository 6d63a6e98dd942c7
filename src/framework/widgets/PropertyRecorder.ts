import { Component } from '#engine/Component';
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type Point, ZERO } from '#engine/math';
import { component } from '#engine/metadata';

/** Stores the original position, scale and opacity of its node, so that animations can restore them. */
@component('PropertyRecorder', { single: true })
export class PropertyRecorder extends Component {
  originalPosition: Point = ZERO;
  originalScale: Point = ZERO;
  originalOpacity = 255;

  get opacity(): Opacity | undefined {
    return this.getComponent(Opacity);
  }

  override onLoad(): void {
    // The original position is the one on this screen, not the one in the prefab.
    this.getComponent(Widget)?.updateAlignment();
    this.updateProperties();
  }

  updateProperties(): void {
    const { position, scaleX, scaleY } = this.node;
    this.originalPosition = position;
    this.originalScale = { x: scaleX, y: scaleY };
    this.originalOpacity = this.opacity?.opacity ?? 255;
  }
}
