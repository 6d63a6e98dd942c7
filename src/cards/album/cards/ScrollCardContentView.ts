/*
 * Draws the background of a card from atlas frames and passes taps on it to `clickHandler`.
 * `updateView` lets the base class choose between back and front and then decides about the market
 * button. For a new card, the frames appear later, when the flip of the base class calls
 * `updateNormalView`. Both looks set the same four background nodes, so a reused part doesn't keep
 * a background of its previous card.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { CardController } from '../../CardController';
import { stopMoving } from '../list/LayerView';
import { ScrollCardBaseView } from './ScrollCardBaseView';

type Background = 'bg' | 'inclined_bg' | 'bottom' | 'cover';

/**
 * Background of a card, which also receives taps. If the player has several copies, a second background is visible
 * behind it.
 */
@registerClass('ScrollCardContentView')
export class ScrollCardContentView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_content'> {
  override onInit(): void {
    const tap = () => {
      // Reads the card at the time of the tap, because the list reuses this part for other cards.
      if (this.item) this.clickHandler?.(this.item, this);
    };
    this.addClickEventListenerByName('click_btn', tap);
    this.addClickEventListenerByName('market_button', tap);
    const market = this.getNodeWithName('market_button');
    if (!market) return;
    tween(market)
      .delay(1.8)
      .to(0.5, { scale: 1.16 }, { easing: 'sineOut' })
      .to(0.5, { scale: 1 }, { easing: 'sineOut' })
      .repeatForever()
      .start();
  }

  override updateView(): void {
    super.updateView();
    // Neither look touches this button, so a change in the market shows at the next `updateView`,
    // not during a flip.
    this.setNodeActive('market_button', this.isForSale);
  }

  override updateLockView(): void {
    for (const background of ['bg', 'inclined_bg', 'bottom', 'cover'] as const) this.setNodeActive(background, false);
  }

  override updateNormalView(): void {
    const { item: card, cardType, matchType } = this;
    if (!card) return;
    this.setFrame('bg', `card_bg_${cardType}`);
    // Uses the same frame as 'bg'. One copy gives `1 > 1`, so it stays hidden; two copies show it.
    this.setFrame('inclined_bg', `card_bg_${cardType}`, card.count > 1);
    this.setFrame('bottom', `card_bottom_${matchType}_${card.bottomColor}`);
    this.setFrame('cover', `card_bottom_cover_${matchType}`, card.isGoldCard());
  }

  override onDestroy(): void {
    super.onDestroy();
    // The pulse from `onInit` repeats forever on a child node, while the base class stops only the
    // part's own node.
    stopMoving(this.getNodeWithName('market_button'));
  }

  private get isForSale(): boolean {
    const { item: card } = this;
    if (!card?.isMatchCard() || card.count > 0 || card.matchId !== CardController.instance?.curMatchId) return false;
    return Entry.getController('MarketViewController')?.marketIsOpen() ?? false;
  }

  private setFrame(name: Background, frame: string, isShown = true): void {
    this.setNodeActive(name, isShown);
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.getAssetWithName('card_content', SpriteAtlas)?.getSpriteFrame(frame);
  }
}
