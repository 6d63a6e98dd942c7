import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { showAndWait } from '#framework/views/showAndWait';
import { EnPayPointType } from '#schema/pb';
import { registerDeliveryHandler } from '#store/delivery/paidMoments';

/* Registers the red dot and the purchase of the card market. */

const market = () => Entry.getController('MarketViewController');

RedDotManager.setCondition(RedDotType.MarketView, () => market()?.redDotShow ?? false);

/** Resolves when the player has closed the window with the cards of the last purchase. */
let lastWindow: Promise<void> = Promise.resolve();

/** Shows the bought cards instead of the usual reward window. */
registerDeliveryHandler(EnPayPointType.MARKET_CARD, {
  show: ({ rewards }) => {
    const cards = rewards.flatMap(({ itemId }) => Entry.getController('CardController')?.getCardData(itemId) ?? []);
    trackEvent('diycard_buy_success', {
      card_amount: cards.length,
      card_id: cards.map(({ configData }) => configData?.showId ?? '').join('_'),
      card_group_complete: market()?.getFinishGroups().length ?? 0,
    });
    lastWindow = lastWindow.then(() => showAndWait(Entry.getController('BuyCardViewController'), cards));
    market()?.hideView();
  },
});
