import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';

/** The picture of the naughty balloon. `LimitBalloon` moves it from item to item. */
export class LimitBalloonAnimation extends ChildView {
  /** True while the balloon moves to another item. */
  animating = false;
  private isCounting = false;

  override onInit(): void {
    this.setNodeActive('light', false);
  }

  startCountDown(_interval: number): void {
    this.isCounting = true;
  }

  tryStartCountDown(interval: number): void {
    if (!this.isCounting) this.startCountDown(interval);
  }

  stopCountDown(): void {
    this.isCounting = false;
  }

  async playAppearAnimation(): Promise<void> {}

  /** Plays a flash of light over the balloon. */
  async playDisappearAnimation(): Promise<void> {
    const light = this.getNodeWithName('light');
    if (!light) return;
    this.stopAnimation();
    light.active = true;
    await tween(light).set({ scale: 0.4 }).to(0.4, { scale: 1.2 }).to(0.4, { scale: 0.3 }).finished();
    if (light.isValid) light.active = false;
  }

  stopAnimation(): void {
    const light = this.getNodeWithName('light');
    if (!light) return;
    engine.tweens.stopAllByTarget(light);
    light.active = false;
  }
}
