import { Component } from '#engine/Component';
import { engine } from '#engine/Engine';
import { Rect } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { ports } from '../host/ports';

/** Heights on the simulated phone, in points: the notch at the top, and the bar at the bottom. */
const NOTCH = 47;
const HOME_BAR = 34;
/** Height of the bar at the top of the screen on Huawei quick games. */
const QUICK_GAME_BAR = 60;

/** Corrects the safe area on Huawei quick games. It can also simulate a phone with a notch. */
@component('SafeAreaSwizzle', { single: true, order: -100 })
export class SafeAreaSwizzle extends Component {
  /** Set this to true to simulate a phone with a notch. */
  static isDevelopment = false;
  @stored swizzle = true;

  override onLoad(): void {
    const { screen } = engine;
    if (this.isHuaweiMini()) {
      const { x, y, width, height } = screen.safeArea;
      screen.safeAreaOverride = new Rect(x, y, width, height - QUICK_GAME_BAR);
    } else if (this.simulate()) screen.safeAreaOverride = this.simulatedArea();
  }

  simulate(): boolean {
    return this.swizzle && SafeAreaSwizzle.isDevelopment;
  }

  isHuaweiMini(): boolean {
    return ports.runtime.platform === 'HUAWEI_QUICK_GAME';
  }

  private simulatedArea(): Rect {
    const { pixelRatio } = engine.screen.info;
    const { width, height } = engine.screen.visibleSize;
    return new Rect(0, HOME_BAR * pixelRatio, width, height - (NOTCH + HOME_BAR) * pixelRatio);
  }
}
