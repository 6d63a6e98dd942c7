/*
 * Turns a component's shapes into one white filled path and colours it by tint and alpha, so that
 * a new colour needs no new path. The tracing is separate from the filling, so it can also add
 * outlines to other graphics.
 */
import { Graphics } from 'pixi.js';
import type { Drawing } from '#engine/components/Drawing';
import type { Shape } from '#engine/components/StencilMask';
import type { Picture } from './Picture';

/** Adds the outlines of shapes to `graphics`. y points up in the shapes. */
export function trace(graphics: Graphics, shapes: readonly Shape[]): void {
  for (const shape of shapes) {
    // The y of a rectangle is its lower edge. With y 10 and height 30, its top is at -40 after the
    // flip.
    if (shape.kind === 'circle') graphics.circle(shape.x, -shape.y, shape.radius);
    else if (shape.kind === 'polygon') graphics.poly(shape.points.map(({ x, y }) => ({ x, y: -y })));
    else if (shape.radius)
      graphics.roundRect(shape.x, -shape.y - shape.height, shape.width, shape.height, shape.radius);
    else graphics.rect(shape.x, -shape.y - shape.height, shape.width, shape.height);
  }
}

/** Draws filled shapes. They are traced again only if they have changed. */
export class DrawingPicture implements Picture {
  readonly view = new Graphics();
  private traced: readonly Shape[] | undefined;

  constructor(private readonly drawing: Drawing) {}

  update(): void {
    const { drawing, view } = this;
    view.visible = drawing.enabled && drawing.shapes.length > 0;
    view.tint = drawing.color;
    view.alpha = drawing.alpha;
    // Compares the arrays themselves, not their contents. Shapes that are edited in place are not
    // traced again.
    if (this.traced === drawing.shapes) return;
    this.traced = drawing.shapes;
    view.clear();
    trace(view, drawing.shapes);
    view.fill(0xffffff);
  }

  destroy(): void {
    this.view.destroy();
  }
}
