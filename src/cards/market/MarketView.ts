/*
 * Shows the offered cards in a layered list and keeps buttons, labels and price in step with the
 * selection. The selection itself belongs to `MarketViewController`: taps and buttons change it
 * there, and `refreshSelection` then reads everything back. A repeated check switches the page to
 * its closed state, which is final for this view.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { Skeleton } from '#engine/components/Skeleton';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { QXTableView } from '#framework/widgets/QXTableView';
import { COLUMNS, LayeredList } from '../album/list/LayeredList';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { CardClick, marketLayers, TAG_LAYER } from './layers';
import type { MarketOpening, MarketViewController } from './MarketViewController';

const ROW_HEIGHT = 326;
/** Final horizontal position of the shopkeeper's speech bubble. */
const SPEECH_BUBBLE_X = 90;
const NODES_WHILE_OPEN = ['select_btn', 'buy_button', 'scroll', 'no_end_top', 'label_layout', 'clock'] as const;

/** The card market, which opens in the last days of a season. */
@registerClass('MarketView')
export class MarketView extends BaseView<'remote/-card/market/market_view'> {
  private cards: readonly CardData[] = [];
  private list: LayeredList<CardData> | undefined;
  /**
   * Never returns to false, so a closed market stays closed for as long as this view exists.
   */
  private hasEnded = false;

  override onInit(): void {
    this.list = new LayeredList<CardData>(this, {
      table: this.getComponentWithName('scroll', QXTableView),
      row: 'market_row',
      height: ROW_HEIGHT,
      layers: marketLayers,
      // A function, so that `reload` reads the cards that `onOpen` has just stored.
      items: () => this.cards,
      onViewCreated: (view) => {
        if (view instanceof CardClick) view.clickCall = (card) => this.toggle(card);
      },
    });
    countDown(this, CardController.instance?.cardActivity);
    this.addClickEventListenerByName('select_btn', () => this.selectCards(this.cards.slice(0, 1)));
    this.addClickEventListenerByName('buy_button', () => void this.market.buySelected());
    // Repeats the check while the page is open, because the season can end in front of the player.
    this.loopCall(1, 1, () => this.checkEnd());
  }

  override onOpen({ cardDatas = [], type = 1 }: Partial<MarketOpening> = {}): void {
    trackEvent('diy_card_open', { open_type: type });
    // Must come before `selectCards`. It renews the offer in the controller, which drops selected
    // cards that are not part of that offer.
    this.cards = this.market.getShowCard();
    this.list?.reload();
    this.selectCards(cardDatas);
    // The requested cards may be missing from the offer. Then the index is -1 and the list doesn't
    // scroll.
    const first = this.cards.findIndex((card) => this.market.selectDatas.includes(card));
    if (first >= 0) this.list?.table.scrollToIndexCenter(Math.floor(first / COLUMNS));
    this.checkEnd();
    if (!this.hasEnded) this.animateShopkeeper();
  }

  private animateShopkeeper(): void {
    const speech = this.getNodeWithName('market_bg05');
    if (speech) {
      // Starts one view width to the right of the final place: with a width of 750, the bubble
      // slides from 840 to 90.
      speech.x = SPEECH_BUBBLE_X + this.width;
      tween(speech).to(0.3, { x: SPEECH_BUBBLE_X }, { easing: 'backOut' }).start();
    }
    void this.getComponentWithName('shop_spine', Skeleton)?.playInto('show', 'wait');
  }

  private toggle(card: CardData): void {
    // False means that three cards are already selected and the tapped card is not among them.
    if (this.market.toggle(card)) this.refreshSelection();
    else TipsManager.instance?.show('MARKET_TIPS_MAX');
  }

  /**
   * Replaces the whole selection. An empty list clears it.
   */
  private selectCards(cards: readonly CardData[]): void {
    this.market.upSelectCardDatas(cards);
    this.refreshSelection();
  }

  /**
   * Call this after each change of the selection, because nothing here observes the controller.
   * With no card selected, `select_btn` takes the place of `buy_button`, and the labels for groups
   * and energy are hidden since both values are 0.
   */
  private refreshSelection(): void {
    const { market } = this;
    const count = market.selectDatas.length;
    const groups = market.getWillBringGroupIds().length;
    const energy = market.getWillBringRewards();
    // Updates only the tag layer instead of reloading the list.
    this.list?.update(TAG_LAYER);
    this.setNodeActive('buy_button', count > 0);
    this.setNodeActive('select_btn', count === 0);
    this.setNodeActive('card_tips_label', count === 0);
    this.setNodeActive('select_label_layout', count > 0);
    for (const name of ['Label2', 'card_group_label'] as const) this.setNodeActive(name, groups > 0);
    for (const name of ['Label3', 'card_reward_label'] as const) this.setNodeActive(name, energy > 0);
    this.setText('card_value_label', i18nManager.getLabel('card_market_cards', [count]));
    this.setText('card_group_label', i18nManager.getLabel('card_market_groups', [groups]));
    this.setText('card_reward_label', i18nManager.getLabel('card_market_energy', [energy]));
    this.showPrice();
  }

  /** Shows the price, and the previous price if there is a discount. */
  private showPrice(): void {
    // Both prices are 0 when nothing is selected, so the previous price stays hidden. With 12 now
    // and 18 before, both are visible; with equal prices only the current one is.
    const [price, originalPrice] = [this.market.getPrice(), this.market.getOrgPrice()];
    this.setText('price_label', `￥ ${price}`);
    this.setText('org_price', `￥ ${originalPrice}`);
    this.setText('zhekou_label', this.market.getDiscount());
    for (const name of ['org_price', 'zhekou'] as const) this.setNodeActive(name, originalPrice > price);
  }

  /** Shows the market as closed if the season is over or no card is missing. */
  private checkEnd(): void {
    // Without a current album the result is false, and the market counts as closed.
    const hasCards = CardController.instance?.curMatchData?.groupDatas.some((group) => !group.isComplete()) ?? false;
    // The first condition lets the closing animation start only once, although the check repeats.
    // Exactly 0 seconds left already counts as the end.
    if (this.hasEnded || (hasCards && this.market.getEndShowTime() > 0)) return;
    this.hasEnded = true;
    for (const name of NODES_WHILE_OPEN) this.setNodeActive(name, false);
    this.setNodeActive('end_layer', true);
    void this.getComponentWithName('CardMarket', Skeleton)?.playInto('Close1', 'Close2');
  }

  private get market(): MarketViewController {
    return this.viewController as MarketViewController;
  }
}
