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
 * Clips all below its node: to the content rectangle, or to shapes that code redraws. Inverted, the shapes are holes.
 * Coordinates are those of the node's own space.
 */
@component('StencilMask', { single: true })
export class StencilMask extends Component implements TouchFilter {
  /** None clips to the content rectangle. */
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
