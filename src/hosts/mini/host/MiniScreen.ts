import type { ScreenInfo, WallClock } from '#engine/Host';
import type { Machine } from './Machine';

type Calls = Pick<
  Machine,
  'getSystemInfoSync' | 'getMenuButtonBoundingClientRect' | 'getMenuButtonLayout' | 'onWindowResize' | 'onShow'
>;

/** WeChat can report a wrong size of the window and no menu button for some seconds after the start. */
const UNSETTLED_MS = 5000;
const CHECK_INTERVAL_MS = 250;

/**
 * Measures the screen and its safe area. The safe area begins below the runtime's own menu button, which would cover the
 * buttons of the game. No event reports the right values, so the screen is measured repeatedly after the start and after
 * each return to the game.
 */
export class MiniScreen {
  info: ScreenInfo;
  /** Distance from the top of the window to the lower edge of the menu button. 0 until the runtime has reported it. */
  private menuBottom = 0;
  private cancelCheck = () => {};

  constructor(
    private readonly machine: Calls,
    private readonly clock: WallClock,
    private readonly onChange: () => void,
  ) {
    this.info = this.measure();
    this.checkUntil(clock.now() + UNSETTLED_MS);
    machine.onWindowResize?.(() => this.check());
    machine.onShow?.(() => {
      this.check();
      this.checkUntil(clock.now() + UNSETTLED_MS);
    });
  }

  private checkUntil(end: number): void {
    this.cancelCheck();
    this.cancelCheck = this.clock.after(CHECK_INTERVAL_MS, () => {
      this.check();
      if (this.clock.now() < end) this.checkUntil(end);
    });
  }

  private check(): void {
    const info = this.measure();
    if (JSON.stringify(info) === JSON.stringify(this.info)) return;
    this.info = info;
    this.onChange();
  }

  private measure(): ScreenInfo {
    const { windowWidth: width, windowHeight: height, pixelRatio = 1, safeArea } = this.machine.getSystemInfoSync();
    const { left = 0, top = 0, right = width, bottom = height } = safeArea ?? {};
    this.menuBottom = this.findMenuBottom() || this.menuBottom;
    return {
      // At least 1, because the picture would stay black after a size of 0.
      window: { width: Math.max(1, width), height: Math.max(1, height) },
      pixelRatio,
      insets: {
        top: Math.max(top, this.menuBottom),
        left,
        right: Math.max(0, width - right),
        bottom: Math.max(0, height - bottom),
      },
    };
  }

  private findMenuBottom(): number {
    const { machine } = this;
    try {
      return (machine.getMenuButtonBoundingClientRect?.() ?? machine.getMenuButtonLayout?.())?.bottom ?? 0;
    } catch {
      // The runtime cannot tell it yet.
      return 0;
    }
  }
}
