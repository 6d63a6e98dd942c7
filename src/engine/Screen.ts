import type { ScreenInfo } from './Host';
import { type Point, Rect, type Size } from './math';

export const DESIGN_SIZE: Size = { width: 750, height: 1334 };

/**
 * The side of `DESIGN_SIZE` that always fits the window exactly. The visible length of the other side depends on the
 * window.
 */
export type ResolutionPolicy = 'fixed-width' | 'fixed-height';

/**
 * Converts between window coordinates and design units. The origin of design units is the bottom left corner of the
 * window.
 */
export class Screen {
  policy: ResolutionPolicy = 'fixed-width';
  design: Size = DESIGN_SIZE;
  /** Safe area that is used instead of the one that the device reports. */
  safeAreaOverride: Rect | undefined;

  constructor(public info: ScreenInfo) {}

  /** Number of window units in one design unit. */
  get scale(): number {
    const { window } = this.info;
    return this.policy === 'fixed-width' ? window.width / this.design.width : window.height / this.design.height;
  }

  get visibleSize(): Size {
    const { window } = this.info;
    return { width: window.width / this.scale, height: window.height / this.scale };
  }

  get windowSize(): Size {
    return this.info.window;
  }

  get ratio(): number {
    return this.info.window.width / this.info.window.height;
  }

  get safeArea(): Rect {
    if (this.safeAreaOverride) return this.safeAreaOverride;
    const { insets } = this.info;
    const { width, height } = this.visibleSize;
    const { scale } = this;
    return new Rect(
      insets.left / scale,
      insets.bottom / scale,
      width - (insets.left + insets.right) / scale,
      height - (insets.top + insets.bottom) / scale,
    );
  }

  /** Converts window coordinates, in which y grows downward, to design units. */
  toDesign({ x, y }: Point): Point {
    return { x: x / this.scale, y: (this.info.window.height - y) / this.scale };
  }

  toWindow({ x, y }: Point): Point {
    return { x: x * this.scale, y: this.info.window.height - y * this.scale };
  }
}
