import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';

/** The naughty balloon itself; the board's animation layer carries it from thing to thing. */
export class LimitBalloonAnimation extends ChildView {
  /** It flies to another thing. */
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

  /** It bursts into light; then whoever owns it takes it away. */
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
