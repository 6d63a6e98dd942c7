import type { ScreenInfo } from './Host';
import { type Point, Rect, type Size } from './math';

export const DESIGN_SIZE: Size = { width: 750, height: 1334 };

/** Which side of the design size fills the window exactly; the other one shows more or less. */
export type ResolutionPolicy = 'fixed-width' | 'fixed-height';

/** Turns the window of the device into design units: origin at the bottom left of what is visible. */
export class Screen {
  policy: ResolutionPolicy = 'fixed-width';
  design: Size = DESIGN_SIZE;
  /** Replaces the host's safe area, to try out notches. */
  safeAreaOverride: Rect | undefined;

  constructor(public info: ScreenInfo) {}

  /** Window units for one design unit. */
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

  /** Width by height of the window. */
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

  /** From the window's own units, y down, to design units. */
  toDesign({ x, y }: Point): Point {
    return { x: x / this.scale, y: (this.info.window.height - y) / this.scale };
  }

  toWindow({ x, y }: Point): Point {
    return { x: x * this.scale, y: this.info.window.height - y * this.scale };
  }
}
