import { Label } from '#engine/components/Label';
import { inspection } from '#engine/inspection';
import { distance, ZERO } from '#engine/math';
import { component } from '#engine/metadata';
import { isTapMeant } from '../views/MaskManager';
import { Settling } from '../views/Settling';
import { QXButton } from './QXButton';

/** Some sway a little. */
const NEAR = 40;
const PRICE = /^[¥￥]?\s*\d+$/;

/** Whatever price has changed last. */
const latest = new Settling();
inspection.busyWhile(() => !latest.isSettled);

/** A button that costs. Nobody pays a price that has come, changed or been uncovered right beneath his finger. */
@component('PriceButton')
export class PriceButton extends QXButton {
  private readonly offer = new Settling();
  private price = '';
  private place = ZERO;

  override onEnable(): void {
    super.onEnable();
    this.change();
  }

  override update(): void {
    const labels = this.node.getComponentsInChildren(Label).filter(({ text }) => PRICE.test(text));
    const price = labels.map(({ text }) => text).join();
    const place = this.node.worldPosition;
    if (price === this.price && distance(place, this.place) < NEAR) return;
    this.change();
    this.price = price;
    this.place = place;
  }

  protected override get isMeant(): boolean {
    return this.offer.isSettled && isTapMeant();
  }

  private change(): void {
    this.offer.change();
    latest.change();
  }
}
