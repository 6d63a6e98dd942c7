import type { ScreenInfo } from '#engine/Host';

const EDGES = ['top', 'right', 'bottom', 'left'] as const;

/** Highest pixel ratio that `PageScreen` reports. More pixels would take longer to draw. */
const MAX_PIXEL_RATIO = 2.25;

/** Measures the element in which the game is shown: its size, the pixel ratio, and the space that notches cover. */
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
    // Turning a phone may change only the notches. The observer above does not report that.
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
    // Returns how far a notch reaches into the game at this edge. The part of the notch beside the game does not count.
    const inset = (edge: (typeof EDGES)[number]) => {
      const covered = Number.parseFloat(style.getPropertyValue(`padding-${edge}`)) || 0;
      return Math.max(0, covered - Math.max(0, gaps[edge]));
    };
    return {
      // At least 1, because a hidden frame may have no size.
      window: { width: Math.max(1, this.frame.clientWidth), height: Math.max(1, this.frame.clientHeight) },
      pixelRatio: Math.min(window.devicePixelRatio || 1, MAX_PIXEL_RATIO),
      insets: { top: inset('top'), right: inset('right'), bottom: inset('bottom'), left: inset('left') },
    };
  }

  /**
   * Measures again after each change of the pixel ratio. A media query recognizes only one ratio, so each change needs
   * a new query.
   */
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
