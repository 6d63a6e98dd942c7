import { Component } from '../Component';
import type { Point } from '../math';
import { component, drawn } from '../metadata';
import type { TouchFilter } from '../Touches';

export type Shape =
  | {
      readonly kind: 'rect';
      readonly x: number;
      readonly y: number;
      readonly width: number;
      readonly height: number;
      readonly radius?: number;
    }
  | { readonly kind: 'circle'; readonly x: number; readonly y: number; readonly radius: number }
  | { readonly kind: 'polygon'; readonly points: readonly Point[] };

/**
 * Shows only a part of its node and descendants: the node's rectangle, or the area of `shapes`. With `inverted`, this
 * part is hidden instead.
 * The coordinates of `shapes` are relative to the node.
 */
@component('StencilMask', { single: true })
export class StencilMask extends Component implements TouchFilter {
  /** undefined to use the rectangle of the node. */
  @drawn shapes: readonly Shape[] | undefined = undefined;
  @drawn inverted = false;

  clear(): void {
    this.shapes = [];
  }

  acceptsTouchAt(world: Point): boolean {
    const point = this.node.toLocal(world);
    if (!this.shapes) return this.node.bounds.contains(point);
    return this.shapes.some((shape) => covers(shape, point)) !== this.inverted;
  }
}

export function covers(shape: Shape, { x, y }: Point): boolean {
  if (shape.kind === 'circle') return Math.hypot(x - shape.x, y - shape.y) <= shape.radius;
  if (shape.kind === 'rect') {
    return x >= shape.x && y >= shape.y && x <= shape.x + shape.width && y <= shape.y + shape.height;
  }
  let inside = false;
  shape.points.forEach((a, index) => {
    const b = shape.points[(index || shape.points.length) - 1] ?? a;
    if (a.y > y !== b.y > y && x < ((b.x - a.x) * (y - a.y)) / (b.y - a.y) + a.x) inside = !inside;
  });
  return inside;
}
