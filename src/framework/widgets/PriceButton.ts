import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { inspection } from '#engine/inspection';
import { distance, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { isTapMeant } from '../views/MaskManager';
import { RecentChange } from '../views/RecentChange';
import { QXButton } from './QXButton';

/** Some sway a little. */
const NEAR = 40;
const PRICE = /[¥￥]\s*\d|^\s*\d+$/;

/** Whatever price has changed last. */
const latest = new RecentChange();
inspection.busyWhile(() => !latest.isSettled);

/**
 * A button that costs. Nobody pays a price that has come, changed, been paid or been uncovered right beneath his finger;
 * what he scrolls by himself he sees coming.
 */
@component('PriceButton')
export class PriceButton extends QXButton {
  private readonly offer = new RecentChange();
  private readonly payment = new RecentChange();
  private price = '';
  private place = ZERO;

  override onEnable(): void {
    super.onEnable();
    if (!this.isScrolledByHand) this.change();
  }

  override update(): void {
    // In the store it lies in a layer of its own.
    const parts = [this.node, ...this.subsets].flatMap((node) => node?.getComponentsInChildren(Label) ?? []);
    const price = parts.flatMap(({ text }) => (PRICE.test(text) ? text : [])).join();
    const place = this.node.worldPosition;
    if (price === this.price && distance(place, this.place) < NEAR) return;
    if (!this.isScrolledByHand) this.change();
    this.price = price;
    this.place = place;
  }

  protected override get isMeant(): boolean {
    // What has changed since the last frame was not even drawn.
    this.update();
    return super.isMeant && this.offer.isSeen && this.payment.isSettled && isTapMeant();
  }

  /** Whoever wants the next one, too, has seen what he got for the first. */
  protected override onClick(): void {
    super.onClick();
    this.payment.record();
    latest.record();
  }

  private get isScrolledByHand(): boolean {
    for (let node = this.node.parent; node; node = node.parent) {
      if (node.getComponent(ScrollView)?.isScrolledByHand) return true;
    }
    return false;
  }

  private change(): void {
    this.offer.record();
    latest.record();
  }
}
