import { MeshGeometry } from 'pixi.js';
import type { FrameShape } from '#engine/assets/assets';
import { clamp, type Rect } from '#engine/math';

/** A rectangle. y points down. */
export interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** The whole texture, in texture coordinates. */
const WHOLE: Box = { left: 0, top: 0, right: 1, bottom: 1 };
const EMPTY: Box = { left: 0, top: 0, right: 0, bottom: 0 };

/** A list of rectangles and triangles, each with its part of one texture. y points down. */
export class Quads {
  private readonly positions: number[] = [];
  private readonly uvs: number[] = [];

  /** Adds a rectangle. `part` is its part of the texture, in coordinates from 0 to 1. */
  add(box: Box, part = WHOLE): void {
    this.positions.push(...cornersOf(box));
    this.uvs.push(...cornersOf(part));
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
  addWithin(limits: Box, box: Box, part = WHOLE): void {
    const seen = {
      left: clamp(box.left, limits.left, limits.right),
      top: clamp(box.top, limits.top, limits.bottom),
      right: clamp(box.right, limits.left, limits.right),
      bottom: clamp(box.bottom, limits.top, limits.bottom),
    };
    const across = (x: number) => part.left + ((part.right - part.left) * (x - box.left)) / (box.right - box.left || 1);
    const down = (y: number) => part.top + ((part.bottom - part.top) * (y - box.top)) / (box.bottom - box.top || 1);
    const seenPart = {
      left: across(seen.left),
      top: down(seen.top),
      right: across(seen.right),
      bottom: down(seen.bottom),
    };
    this.add(seen, seenPart);
  }

  /** Adds empty rectangles until there are `count` in total. */
  fillTo(count: number): void {
    while (this.positions.length < count * 8) this.add(EMPTY);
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

/** Returns x and y of the corners, clockwise from the top left. */
const cornersOf = ({ left, top, right, bottom }: Box) => [left, top, right, top, right, bottom, left, bottom];

/** Stretches a picture to a rectangle. Its borders keep their size if there is enough space. */
export function createStretchedQuads(shape: FrameShape, bounds: Rect, limits: Box): Quads {
  const { resolution, slice } = shape;
  const full = { width: shape.fullWidth / resolution, height: shape.fullHeight / resolution };
  const { left, right, top, bottom } = slice ?? { left: 0, right: 0, top: 0, bottom: 0 };
  // Below 1 if the rectangle is too small for the borders. Then all borders shrink by this factor.
  const borderScale = Math.min(1, bounds.width / (left + right || 1), bounds.height / (top + bottom || 1));
  const across = createPieces({
    full: full.width,
    size: bounds.width,
    before: left,
    after: right,
    borderScale,
    trim: shape.trimX / resolution,
    stored: shape.width / resolution,
  });
  const down = createPieces({
    full: full.height,
    size: bounds.height,
    before: top,
    after: bottom,
    borderScale,
    trim: shape.trimY / resolution,
    stored: shape.height / resolution,
  });
  const quads = new Quads();
  for (const y of down) {
    for (const x of across) {
      const box = {
        left: bounds.x + x.start,
        top: y.start - bounds.top,
        right: bounds.x + x.end,
        bottom: y.end - bounds.top,
      };
      quads.addWithin(limits, box, { left: x.from, top: y.from, right: x.to, bottom: y.to });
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

/** Lengths of a picture in one direction, in design units. */
interface Stretch {
  /** Length of the picture before it is stretched. */
  readonly full: number;
  /** Length of the rectangle that it fills. */
  readonly size: number;
  /** Border at the left or top. */
  readonly before: number;
  /** Border at the right or bottom. */
  readonly after: number;
  /** Factor for both borders. */
  readonly borderScale: number;
  /** Transparent length at the left or top, which is not stored. */
  readonly trim: number;
  /** Length of the stored part. */
  readonly stored: number;
}

function createPieces({ full, size, before, after, borderScale, trim, stored }: Stretch): Piece[] {
  const [left, right] = [before * borderScale, size - after * borderScale];
  // Cuts off a part of the middle if there is not enough space. A squeezed middle would look like a seam.
  const middle = Math.min(full - after, before + right - left);
  const piece = (from: number, to: number, start: number, end: number): Piece => {
    const [a, b] = [clamp(from, trim, trim + stored), clamp(to, trim, trim + stored)];
    const place = (at: number) => start + ((at - from) * (end - start)) / (to - from || 1);
    return { start: place(a), end: place(b), from: (a - trim) / (stored || 1), to: (b - trim) / (stored || 1) };
  };
  return [piece(0, before, 0, left), piece(before, middle, left, right), piece(full - after, full, right, size)];
}

/** Repeats a picture as tiles, from the top left. */
export function createTileQuads(shape: FrameShape, bounds: Rect, limits: Box): Quads {
  const width = shape.fullWidth / shape.resolution;
  const height = shape.fullHeight / shape.resolution;
  const quads = new Quads();
  const end = { right: Math.min(limits.right, bounds.right), bottom: Math.min(limits.bottom, -bounds.y) };
  for (let top = -bounds.top; top < end.bottom - 0.01; top += height) {
    for (let left = bounds.x; left < end.right - 0.01; left += width) {
      const [x, y] = [left + shape.trimX / shape.resolution, top + shape.trimY / shape.resolution];
      const tile = {
        left: x,
        top: y,
        right: x + shape.width / shape.resolution,
        bottom: y + shape.height / shape.resolution,
      };
      quads.addWithin({ ...limits, ...end }, tile);
    }
  }
  return quads;
}
