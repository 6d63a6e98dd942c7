import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { inspection } from '#engine/inspection';
import { distance, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { isTapMeant } from '../views/MaskManager';
import { RecentChange } from '../views/RecentChange';
import { QXButton } from './QXButton';

/** A button that moves less than this counts as standing still. Some buttons sway a little. */
const MAX_SWAY = 40;
const PRICE = /￥\s*\d|^\s*\d+$/;

/** Remembers when any price button has last changed or was last used to pay. */
const lastChange = new RecentChange();
inspection.busyWhile(() => !lastChange.isSettled);

/**
 * A button that costs something.
 * It ignores taps directly after its price has appeared, changed or moved, because they were probably meant for
 * something else. Movements while the player scrolls don't count.
 */
@component('PriceButton')
export class PriceButton extends QXButton {
  private readonly priceChange = new RecentChange();
  private readonly payment = new RecentChange();
  private price = '';
  private position = ZERO;

  override onEnable(): void {
    super.onEnable();
    if (!this.isScrolledByHand) this.recordChange();
  }

  override update(): void {
    // In the store, the price label is not inside the button, but in `subsets`.
    const parts = [this.node, ...this.subsets].flatMap((node) => node?.getComponentsInChildren(Label) ?? []);
    const price = parts.flatMap(({ text }) => (PRICE.test(text) ? text : [])).join();
    const position = this.node.worldPosition;
    if (price === this.price && distance(position, this.position) < MAX_SWAY) return;
    if (!this.isScrolledByHand) this.recordChange();
    this.price = price;
    this.position = position;
  }

  /** True if the price is in yuan. */
  get costsMoney(): boolean {
    return this.price.includes('￥');
  }

  protected override get isMeant(): boolean {
    // Checks for changes since the last frame. The player has not seen them yet.
    this.update();
    return super.isMeant && this.priceChange.isSeen && this.payment.isSettled && isTapMeant();
  }

  /** Ignores taps for a moment after a payment, so that a double tap pays only once. */
  protected override onClick(): void {
    super.onClick();
    this.payment.record();
    lastChange.record();
  }

  private get isScrolledByHand(): boolean {
    for (let node = this.node.parent; node; node = node.parent) {
      if (node.getComponent(ScrollView)?.isScrolledByHand) return true;
    }
    return false;
  }

  private recordChange(): void {
    this.priceChange.record();
    lastChange.record();
  }
}
