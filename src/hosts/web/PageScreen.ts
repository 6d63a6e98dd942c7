import type { ScreenInfo } from '#engine/Host';

const EDGES = ['top', 'right', 'bottom', 'left'] as const;

/** Nobody sees finer pixels at arm's length, but the graphics card paints each of them. */
const MAX_PIXEL_RATIO = 2.25;

/** Watches the size of the game's frame on the page, the density of the screen and its notches. */
export class PageScreen {
  info: ScreenInfo;
  private readonly probe = document.createElement('div');

  constructor(
    private readonly frame: HTMLElement,
    private readonly onChange: () => void,
  ) {
    this.probe.style.cssText = `position:fixed;visibility:hidden;pointer-events:none;${EDGES.map(
      (edge) => `padding-${edge}:env(safe-area-inset-${edge})`,
    ).join(';')}`;
    document.body.append(this.probe);
    this.info = this.measure();
    new ResizeObserver(() => this.check()).observe(frame);
    // Turning a phone may change the notches alone.
    window.addEventListener('resize', () => this.check());
    window.screen.orientation?.addEventListener('change', () => this.check());
    this.watchDensity();
  }

  private check(): void {
    const info = this.measure();
    if (JSON.stringify(info) === JSON.stringify(this.info)) return;
    this.info = info;
    this.onChange();
  }

  private measure(): ScreenInfo {
    const style = getComputedStyle(this.probe);
    const frame = this.frame.getBoundingClientRect();
    const gaps = {
      top: frame.top,
      right: window.innerWidth - frame.right,
      bottom: window.innerHeight - frame.bottom,
      left: frame.left,
    };
    // What the notch covers of the page beside the frame is no matter of the game.
    const inset = (edge: (typeof EDGES)[number]) => {
      const covered = Number.parseFloat(style.getPropertyValue(`padding-${edge}`)) || 0;
      return Math.max(0, covered - Math.max(0, gaps[edge]));
    };
    return {
      // A frame without a size, as in a hidden tab, still needs a picture.
      window: { width: Math.max(1, this.frame.clientWidth), height: Math.max(1, this.frame.clientHeight) },
      pixelRatio: Math.min(window.devicePixelRatio || 1, MAX_PIXEL_RATIO),
      insets: { top: inset('top'), right: inset('right'), bottom: inset('bottom'), left: inset('left') },
    };
  }

  /** The query holds for one density, so each change asks for the next. */
  private watchDensity(): void {
    matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`).addEventListener(
      'change',
      () => {
        this.check();
        this.watchDensity();
      },
      { once: true },
    );
  }
}
