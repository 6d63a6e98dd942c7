import { BoxDetailView } from '#activity/kit/widgets/BoxDetailView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';

const [PULSE_SECONDS, LARGE_PULSE_INTERVAL_SECONDS] = [2, 10];
const [NORMAL_SCALE, LARGE_SCALE] = [1.05, 1.2];
/** Minimum x position of the bubble, relative to the center of the page. */
const MIN_BUBBLE_X = -200;

/** The boxes with the rewards for the ranks. They pulse, and a tap shows their content. */
export class RewardBoxes {
  private detail: BoxDetailView | undefined;
  private secondsSinceLargePulse = 0;
  private hideTimer = 0;

  constructor(
    private readonly page: BaseView,
    private readonly bundleOf: (place: number) => string,
  ) {}

  get nodes(): readonly Node[] {
    return this.page.getNodeWithName('reward')?.children ?? [];
  }

  startPulsing(): void {
    this.page.loopCall(PULSE_SECONDS, PULSE_SECONDS, () => this.pulse());
  }

  /** Shows the content of the box for a place. Hides it after `seconds`. With 0, it is not hidden automatically. */
  showContent(place: number, seconds = 0): void {
    const [box, layer] = [this.nodes[place - 1], this.page.getNodeWithName('detail_layer')];
    const bundle = this.bundleOf(place);
    if (!box || !layer || !bundle) return;
    this.detail ??= BoxDetailView.create(this.page, 'box_detail', layer);
    this.detail?.showReward(bundle, box);
    this.moveOntoScreen(this.detail?.boundNode);
    this.page.timerManager?.cancel(this.hideTimer);
    this.hideTimer = seconds ? this.page.delayCall(seconds, () => this.hide()) : 0;
  }

  hide(): void {
    this.detail?.hide();
  }

  /** Keeps the bubble away from the left edge of the screen. Its tail still points at the box. */
  private moveOntoScreen(bubble: Node | undefined): void {
    if (!bubble) return;
    const { x } = bubble;
    bubble.x = Math.max(x, MIN_BUBBLE_X);
    const tail = bubble.child('paper')?.child('tail');
    if (tail) tail.x = x - bubble.x;
  }

  private pulse(): void {
    if (!this.page.isActive() || !this.bundleOf(1)) return;
    this.secondsSinceLargePulse += PULSE_SECONDS;
    const isDue = this.secondsSinceLargePulse > LARGE_PULSE_INTERVAL_SECONDS;
    if (isDue) this.secondsSinceLargePulse = 0;
    const chosen = isDue ? Math.floor(Math.random() * this.nodes.length) : -1;
    for (const [i, box] of this.nodes.entries()) {
      engine.tweens.stopAllByTarget(box);
      tween(box)
        .to(PULSE_SECONDS / 2, { scale: i === chosen ? LARGE_SCALE : NORMAL_SCALE }, { easing: 'sineOut' })
        .to(PULSE_SECONDS / 2, { scale: 1 }, { easing: 'sineOut' })
        .start();
    }
  }
}
