/** A position, distance or direction. In the scene, y grows upward. */
export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

export const ZERO: Point = Object.freeze({ x: 0, y: 0 });

export const point = (x = 0, y = 0): Point => ({ x, y });

export const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);

export const clamp = (value: number, least: number, most: number): number => Math.min(most, Math.max(least, value));

export const lerp = (from: number, to: number, ratio: number): number => from + (to - from) * ratio;

/** A rectangle. `x` and `y` are its bottom left corner. */
export class Rect {
  constructor(
    readonly x: number,
    readonly y: number,
    readonly width: number,
    readonly height: number,
  ) {}

  get right(): number {
    return this.x + this.width;
  }

  get top(): number {
    return this.y + this.height;
  }

  get center(): Point {
    return { x: this.x + this.width / 2, y: this.y + this.height / 2 };
  }

  get isEmpty(): boolean {
    return this.width <= 0 || this.height <= 0;
  }

  /** True if the point is inside the rectangle or on its edge. */
  contains({ x, y }: Point): boolean {
    return x >= this.x && x <= this.right && y >= this.y && y <= this.top;
  }

  intersects(other: Rect): boolean {
    return this.x <= other.right && other.x <= this.right && this.y <= other.top && other.y <= this.top;
  }

  intersection(other: Rect): Rect {
    const x = Math.max(this.x, other.x);
    const y = Math.max(this.y, other.y);
    return new Rect(x, y, Math.min(this.right, other.right) - x, Math.min(this.top, other.top) - y);
  }

  /** Returns the smallest rectangle that contains both. */
  union(other: Rect): Rect {
    const x = Math.min(this.x, other.x);
    const y = Math.min(this.y, other.y);
    return new Rect(x, y, Math.max(this.right, other.right) - x, Math.max(this.top, other.top) - y);
  }
}

/** A circle. `x` and `y` are its centre. */
export class Circle {
  constructor(
    readonly x: number,
    readonly y: number,
    readonly radius: number,
  ) {}

  /** True if the point is inside the circle or on its edge. */
  contains({ x, y }: Point): boolean {
    return Math.hypot(x - this.x, y - this.y) <= this.radius;
  }
}

/** A 2D transform: x' = a x + c y + tx, y' = b x + d y + ty. */
export class Matrix {
  a = 1;
  b = 0;
  c = 0;
  d = 1;
  tx = 0;
  ty = 0;

  /** Sets the matrix to scale first, then rotate (degrees, counter-clockwise), then move. */
  setTransform(x: number, y: number, scaleX: number, scaleY: number, angle: number): this {
    const radians = (angle * Math.PI) / 180;
    const cos = angle === 0 ? 1 : Math.cos(radians);
    const sin = angle === 0 ? 0 : Math.sin(radians);
    this.a = cos * scaleX;
    this.b = sin * scaleX;
    this.c = -sin * scaleY;
    this.d = cos * scaleY;
    this.tx = x;
    this.ty = y;
    return this;
  }

  /** Sets this matrix to `parent` x `local`. A point is then transformed by `local` first. */
  setProduct(parent: Matrix, local: Matrix): this {
    const { a, b, c, d, tx, ty } = local;
    this.a = parent.a * a + parent.c * b;
    this.b = parent.b * a + parent.d * b;
    this.c = parent.a * c + parent.c * d;
    this.d = parent.b * c + parent.d * d;
    this.tx = parent.a * tx + parent.c * ty + parent.tx;
    this.ty = parent.b * tx + parent.d * ty + parent.ty;
    return this;
  }

  apply(x: number, y: number): Point {
    return { x: this.a * x + this.c * y + this.tx, y: this.b * x + this.d * y + this.ty };
  }

  /**
   * Factor by which the transform enlarges areas. Negative if it mirrors them, 0 if it reduces them to a line or a
   * point.
   */
  get determinant(): number {
    return this.a * this.d - this.b * this.c;
  }

  /** Returns the point that `apply` would move to (x, y). Returns (0, 0) if the determinant is 0. */
  applyInverse(x: number, y: number): Point {
    const { determinant } = this;
    if (determinant === 0) return ZERO;
    const dx = x - this.tx;
    const dy = y - this.ty;
    return { x: (this.d * dx - this.c * dy) / determinant, y: (this.a * dy - this.b * dx) / determinant };
  }
}
