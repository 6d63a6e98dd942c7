import { MeshGeometry } from 'pixi.js';
import type { FrameShape } from '#engine/assets/assets';
import type { Rect } from '#engine/math';

/** A list of rectangles and triangles, each with its part of one texture. y points down. */
export class Quads {
  private readonly positions: number[] = [];
  private readonly uvs: number[] = [];

  add(left: number, top: number, right: number, bottom: number, u0 = 0, v0 = 0, u1 = 1, v1 = 1): void {
    this.positions.push(left, top, right, top, right, bottom, left, bottom);
    this.uvs.push(u0, v0, u1, v0, u1, v1, u0, v1);
  }

  /** Adds a triangle. `u` and `v` are texture coordinates from 0 to 1. */
  addTriangle(corners: readonly (readonly [x: number, y: number, u: number, v: number])[]): void {
    const [a, b, c] = corners;
    if (!a || !b || !c) return;
    for (const [x, y, u, v] of [a, b, c, c]) {
      this.positions.push(x, y);
      this.uvs.push(u, v);
    }
  }

  /** Adds the part of a rectangle that is within the limits. If the whole rectangle is outside, adds an empty one. */
  addWithin(limits: Limits, left: number, top: number, right: number, bottom: number, uv = WHOLE): void {
    const [x0, x1] = [limit(left, limits.left, limits.right), limit(right, limits.left, limits.right)];
    const [y0, y1] = [limit(top, limits.top, limits.bottom), limit(bottom, limits.top, limits.bottom)];
    const across = (x: number) => uv[0] + ((uv[2] - uv[0]) * (x - left)) / (right - left || 1);
    const down = (y: number) => uv[1] + ((uv[3] - uv[1]) * (y - top)) / (bottom - top || 1);
    this.add(x0, y0, x1, y1, across(x0), down(y0), across(x1), down(y1));
  }

  /** Adds empty rectangles until there are `count` in total. */
  fillTo(count: number): void {
    while (this.positions.length < count * 8) this.add(0, 0, 0, 0);
  }

  get count(): number {
    return this.positions.length / 8;
  }

  geometry(): MeshGeometry {
    const indices = new Uint32Array(this.count * 6);
    for (let i = 0; i < this.count; i++)
      indices.set(
        [0, 1, 2, 0, 2, 3].map((corner) => corner + i * 4),
        i * 6,
      );
    const geometry = new MeshGeometry({
      positions: new Float32Array(this.positions),
      uvs: new Float32Array(this.uvs),
      indices,
    });
    geometry.batchMode = 'batch';
    return geometry;
  }

  /** Like `writeTo`, but the geometry may have more rectangles than this list. The additional ones become empty. */
  fillLike(geometry: MeshGeometry): void {
    this.fillTo(geometry.positions.length / 8);
    this.writeTo(geometry);
  }

  /** Writes the rectangles into a geometry that has the same number of them. */
  writeTo(geometry: MeshGeometry): void {
    geometry.positions.set(this.positions);
    geometry.uvs.set(this.uvs);
    geometry.getBuffer('aPosition').update();
    geometry.getBuffer('aUV').update();
  }
}

export interface Limits {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

const WHOLE: readonly [number, number, number, number] = [0, 0, 1, 1];
const limit = (value: number, least: number, most: number): number => Math.min(most, Math.max(least, value));

/** Stretches a picture to a rectangle. Its borders keep their size if there is enough space. */
export function createStretchedQuads(shape: FrameShape, bounds: Rect, limits: Limits): Quads {
  const { resolution, slice } = shape;
  const full = { width: shape.fullWidth / resolution, height: shape.fullHeight / resolution };
  const { left, right, top, bottom } = slice ?? { left: 0, right: 0, top: 0, bottom: 0 };
  // Below 1 if the rectangle is too small for the borders. Then all borders shrink by this factor.
  const borderScale = Math.min(1, bounds.width / (left + right || 1), bounds.height / (top + bottom || 1));
  const across = pieces(
    full.width,
    bounds.width,
    left,
    right,
    borderScale,
    shape.trimX / resolution,
    shape.width / resolution,
  );
  const down = pieces(
    full.height,
    bounds.height,
    top,
    bottom,
    borderScale,
    shape.trimY / resolution,
    shape.height / resolution,
  );
  const quads = new Quads();
  for (const y of down) {
    for (const x of across) {
      const uv = [x.from, y.from, x.to, y.to] as const;
      quads.addWithin(limits, bounds.x + x.start, y.start - bounds.top, bounds.x + x.end, y.end - bounds.top, uv);
    }
  }
  return quads;
}

const EIGHTH = Math.PI / 4;

/** Returns the part of a picture that a clock hand passes, clockwise from the top. `share` is from 0 to 1. */
export function createPieQuads(bounds: Rect, share: number): Quads {
  const quads = new Quads();
  const at = (angle: number) => {
    const [x, y] = [Math.sin(angle), -Math.cos(angle)];
    const edge = 0.5 / Math.max(Math.abs(x), Math.abs(y));
    return corner(0.5 + x * edge, 0.5 + y * edge);
  };
  const corner = (u: number, v: number) => [bounds.x + u * bounds.width, v * bounds.height - bounds.top, u, v] as const;
  const end = share * Math.PI * 2;
  // With steps of 45 degrees, no triangle crosses a corner of the picture.
  for (let angle = 0; angle < end; angle += EIGHTH) {
    quads.addTriangle([corner(0.5, 0.5), at(angle), at(Math.min(end, angle + EIGHTH))]);
  }
  quads.fillTo(8);
  return quads;
}

/** A stretched picture has three parts in each direction: border, middle, border. This is one of them. */
interface Piece {
  /** Distance from the left or top edge of the whole picture, in design units. */
  readonly start: number;
  readonly end: number;
  /** Where the part begins in the stored picture, as a fraction of the picture's size. */
  readonly from: number;
  readonly to: number;
}

function pieces(
  full: number,
  size: number,
  before: number,
  after: number,
  borderScale: number,
  trim: number,
  stored: number,
): Piece[] {
  const [left, right] = [before * borderScale, size - after * borderScale];
  // Cuts off a part of the middle if there is not enough space. A squeezed middle would look like a seam.
  const middle = Math.min(full - after, before + right - left);
  const piece = (from: number, to: number, start: number, end: number): Piece => {
    const [a, b] = [limit(from, trim, trim + stored), limit(to, trim, trim + stored)];
    const place = (at: number) => start + ((at - from) * (end - start)) / (to - from || 1);
    return { start: place(a), end: place(b), from: (a - trim) / (stored || 1), to: (b - trim) / (stored || 1) };
  };
  return [piece(0, before, 0, left), piece(before, middle, left, right), piece(full - after, full, right, size)];
}

/** Repeats a picture as tiles, from the top left. */
export function createTileQuads(shape: FrameShape, bounds: Rect, limits: Limits): Quads {
  const width = shape.fullWidth / shape.resolution;
  const height = shape.fullHeight / shape.resolution;
  const quads = new Quads();
  const end = { right: Math.min(limits.right, bounds.right), bottom: Math.min(limits.bottom, -bounds.y) };
  for (let top = -bounds.top; top < end.bottom - 0.01; top += height) {
    for (let left = bounds.x; left < end.right - 0.01; left += width) {
      const [x, y] = [left + shape.trimX / shape.resolution, top + shape.trimY / shape.resolution];
      quads.addWithin(
        { ...limits, ...end },
        x,
        y,
        x + shape.width / shape.resolution,
        y + shape.height / shape.resolution,
      );
    }
  }
  return quads;
}
