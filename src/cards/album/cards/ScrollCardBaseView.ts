import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { CardMatchType, CardType } from '../../CardDefine';
import type { CardData } from '../../records/CardData';
import { LayerView, stopMoving } from '../list/LayerView';

const HALF_FLIP_SECONDS = 16 / 90;
const FLIP_DELAY_SECONDS = 0.5;

/**
 * Base class for the parts of a card on the page of a group. Missing cards show their back.
 * A new card flips to its front each time it is shown, until its energy is claimed.
 */
export abstract class ScrollCardBaseView<Template extends keyof PrefabNodes = never> extends LayerView<
  CardData,
  Template
> {
  clickHandler: ((card: CardData, view: ScrollCardBaseView) => void) | undefined;

  get cardData(): CardData | undefined {
    return this.item;
  }

  get cardType(): CardType {
    return this.item?.cardType ?? CardType.NORMAL;
  }

  get matchType(): CardMatchType {
    return this.item?.matchType ?? CardMatchType.MAIN;
  }

  /** Shows the front of the card. */
  abstract updateNormalView(): void;
  abstract updateLockView(): void;

  /** Called when the energy of this card was claimed. */
  onReward(): void {}

  override setData(card: CardData | undefined): void {
    this.item = card;
    if (!card) {
      this.hide();
      return;
    }
    this.show();
    this.showView();
    this.refresh();
  }

  override updateView(): void {
    if (this.item?.isRewarded()) this.updateNormalView();
    else this.updateLockView();
  }

  refresh(): void {
    const { boundNode: node } = this;
    this.updateView();
    stopMoving(node);
    node.scale = 1;
    if (!this.item?.isUnlocked()) return;
    tween(node)
      .delay(FLIP_DELAY_SECONDS)
      .to(HALF_FLIP_SECONDS, { scaleX: 0 })
      .call(() => this.updateNormalView())
      .to(HALF_FLIP_SECONDS, { scaleX: 1 }, { easing: 'backOut' })
      .start();
  }

  hideView(): void {
    this.opacity.opacity = 0;
  }

  showView(): void {
    this.opacity.opacity = 255;
  }

  override onDestroy(): void {
    stopMoving(this.node);
  }
}
