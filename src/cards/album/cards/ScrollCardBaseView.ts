import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { CardMatchType, CardType } from '../../CardDefine';
import type { CardData } from '../../records/CardData';
import { LayerView, stopMoving } from '../list/LayerView';

/** Half a turn. */
const TURN = 16 / 90;
const NEW_CARD_RESTS = 0.5;

/**
 * One piece of a card in its group. Cards that nobody has found lie on their face, and a new one turns over by itself
 * whenever it is drawn, until its energy is taken.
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

  /** Its face is up. */
  abstract updateNormalView(): void;
  abstract updateLockView(): void;

  /** The energy of this card has been taken. */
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
      .delay(NEW_CARD_RESTS)
      .to(TURN, { scaleX: 0 })
      .call(() => this.updateNormalView())
      .to(TURN, { scaleX: 1 }, { easing: 'backOut' })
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
