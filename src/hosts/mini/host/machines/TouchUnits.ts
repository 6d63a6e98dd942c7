import type { RuntimeTouch } from '../Machine';

/**
 * A touch counts as outside the window if its x or y is more than this factor times the window's size. More than 1,
 * because the reported size may not include the status bar.
 */
const OUTSIDE_FACTOR = 1.1;

interface Screen {
  readonly windowWidth: number;
  readonly windowHeight: number;
  readonly pixelRatio?: number;
}

/**
 * Converts touches to logical pixels. Phone makers don't document whether touches count logical or real pixels: logical
 * ones are assumed until a touch lies far outside the window.
 */
export class TouchUnits {
  private areReal = false;

  inWindow(
    { identifier, clientX, clientY }: RuntimeTouch,
    { windowWidth, windowHeight, pixelRatio = 1 }: Screen,
  ): RuntimeTouch {
    if (clientX > windowWidth * OUTSIDE_FACTOR || clientY > windowHeight * OUTSIDE_FACTOR) this.areReal = true;
    const unit = this.areReal ? pixelRatio : 1;
    return { identifier, clientX: clientX / unit, clientY: clientY / unit };
  }
}
