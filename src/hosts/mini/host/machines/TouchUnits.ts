import type { RuntimeTouch } from '../Machine';

/** A touch must lie this far outside, by the window's size: the reported window may lack the status bar. */
const OUTSIDE = 1.1;

interface Screen {
  readonly windowWidth: number;
  readonly windowHeight: number;
  readonly pixelRatio?: number;
}

/**
 * Converts touches to the units of the window. Phone makers don't document whether touches count logical or real pixels:
 * logical ones are assumed until a touch lies far outside the window.
 */
export class TouchUnits {
  private areReal = false;

  inWindow(
    { identifier, clientX, clientY }: RuntimeTouch,
    { windowWidth, windowHeight, pixelRatio = 1 }: Screen,
  ): RuntimeTouch {
    if (clientX > windowWidth * OUTSIDE || clientY > windowHeight * OUTSIDE) this.areReal = true;
    const unit = this.areReal ? pixelRatio : 1;
    return { identifier, clientX: clientX / unit, clientY: clientY / unit };
  }
}
