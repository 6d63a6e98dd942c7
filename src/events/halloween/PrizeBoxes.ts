import { BoxDetailView } from '#activity/kit/BoxDetailView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';

/** Seconds of a breath, and between two that are larger. */
const [BREATH, CALM] = [2, 10];
const [USUAL, LARGE] = [1.05, 1.2];
/** From the middle of the page. */
const LEFT = -200;

/** The boxes of the places: they breathe while one can win them, and tell what they hold. */
export class PrizeBoxes {
  private detail: BoxDetailView | undefined;
  private sinceLarge = 0;
  private hiding = 0;

  constructor(
    private readonly page: BaseView,
    private readonly bundleOf: (place: number) => string,
  ) {}

  get nodes(): readonly Node[] {
    return this.page.getNodeWithName('reward')?.children ?? [];
  }

  begin(): void {
    this.page.loopCall(BREATH, BREATH, () => this.breathe());
  }

  /** With a time it goes by itself. */
  tell(place: number, seconds = 0): void {
    const [box, layer] = [this.nodes[place - 1], this.page.getNodeWithName('detail_layer')];
    const bundle = this.bundleOf(place);
    if (!box || !layer || !bundle) return;
    this.detail ??= BoxDetailView.on(this.page, 'box_detail', layer);
    this.detail?.showReward(bundle, box);
    this.keepInSight(this.detail?.boundNode);
    this.page.timerManager?.cancel(this.hiding);
    this.hiding = seconds ? this.page.delayCall(seconds, () => this.hide()) : 0;
  }

  hide(): void {
    this.detail?.hide();
  }

  /** The boxes stand at the edge of the screen: the bubble moves in, its tail stays over the box. */
  private keepInSight(bubble: Node | undefined): void {
    if (!bubble) return;
    const { x } = bubble;
    bubble.x = Math.max(x, LEFT);
    const tail = bubble.child('paper')?.child('tail');
    if (tail) tail.x = x - bubble.x;
  }

  private breathe(): void {
    if (!this.page.isActive() || !this.bundleOf(1)) return;
    this.sinceLarge += BREATH;
    const isDue = this.sinceLarge > CALM;
    if (isDue) this.sinceLarge = 0;
    const chosen = isDue ? Math.floor(Math.random() * this.nodes.length) : -1;
    for (const [i, box] of this.nodes.entries()) {
      engine.tweens.stopAllByTarget(box);
      tween(box)
        .to(BREATH / 2, { scale: i === chosen ? LARGE : USUAL }, { easing: 'sineOut' })
        .to(BREATH / 2, { scale: 1 }, { easing: 'sineOut' })
        .start();
    }
  }
}
