import type { CDPSession, Page } from 'playwright';
import type { Point } from '#engine/math';
import type { BotControls } from './PlayingBot';
import type { ScreenState } from './readScreen';

const DRAG_STEPS = 8;
/** Seconds by which the game's clock moves forward to refill the energy. */
const REST_SECONDS = 3 * 3600;

/** Controls the game in a browser page by real touches. */
export class BrowserControls implements BotControls {
  readonly emptyPoint: Point = { x: 187, y: 200 };

  constructor(
    private readonly page: Page,
    private readonly devtools: CDPSession,
    /** Seconds of game time in one second of real time. */
    private readonly speed: number,
  ) {}

  /** Calls a function of tools/fullGame/browserPage.ts in the page. */
  callInPage<T>(name: string, argument = ''): Promise<T> {
    const call = `import('/tools/fullGame/browserPage.ts').then((beside) => beside.${name}(${argument}))`;
    return this.page.evaluate(call) as Promise<T>;
  }

  readScreen(): Promise<ScreenState> {
    return this.callInPage('readPageScreen');
  }

  tap({ x, y }: Point): Promise<void> {
    return this.page.touchscreen.tap(x, y);
  }

  async drag(from: Point, to: Point): Promise<void> {
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: readonly Point[]) =>
      this.devtools.send('Input.dispatchTouchEvent', { type, touchPoints: places.map(({ x, y }) => ({ x, y })) });
    await send('touchStart', from);
    for (let step = 1; step <= DRAG_STEPS; step++) {
      const share = step / DRAG_STEPS;
      await send('touchMove', { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share });
      await this.page.waitForTimeout(16);
    }
    await send('touchEnd');
  }

  wait(seconds: number): Promise<void> {
    return this.page.waitForTimeout((seconds * 1000) / this.speed);
  }

  async waitForEnergy(): Promise<void> {
    await this.page.evaluate(`game.clock.forward(${REST_SECONDS})`);
  }
}
