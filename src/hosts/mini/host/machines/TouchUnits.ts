import type { RuntimeTouch } from '../Machine';

/**
 * A touch is outside the window if its x or y is larger than the window's width or height times this factor. The factor
 * is above 1, because the reported size may not include the status bar.
 */
const OUTSIDE_FACTOR = 1.1;

interface Screen {
  readonly windowWidth: number;
  readonly windowHeight: number;
  readonly pixelRatio?: number;
}

/**
 * Converts touches to logical pixels. Phone makers don't document whether touches are in logical or in real pixels.
 * `TouchUnits` assumes logical pixels, until a touch lies far outside the window.
 */
export class TouchUnits {
  private areRealPixels = false;

  toLogicalPixels(
    { identifier, clientX, clientY }: RuntimeTouch,
    { windowWidth, windowHeight, pixelRatio = 1 }: Screen,
  ): RuntimeTouch {
    if (clientX > windowWidth * OUTSIDE_FACTOR || clientY > windowHeight * OUTSIDE_FACTOR) this.areRealPixels = true;
    const unit = this.areRealPixels ? pixelRatio : 1;
    return { identifier, clientX: clientX / unit, clientY: clientY / unit };
  }
}
