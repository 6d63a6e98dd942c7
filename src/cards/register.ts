/*
 * Connects the cards to the red dots and to the change of day as soon as the module is imported.
 * The conditions look up the card controller whenever they are called, so it may be created later,
 * and they return false while there is none.
 */
import { newDay } from '#activity/day/newDay';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';

/* Registers the red dots and the daily reset of the cards. */

const cards = () => Entry.getController('CardController');

RedDotManager.setCondition(RedDotType.CardReward, () => cards()?.hadCardReward() ?? false);
RedDotManager.setCondition(RedDotType.CardMatchReward, () => cards()?.hadMatchCardReward() ?? false);
RedDotManager.setCondition(RedDotType.CardMainReward, () => cards()?.hadMainCardReward() ?? false);

newDay.attach('CardController', () => {
  // The save is changed before the event is sent, so its listeners find the values of the new day.
  PlayerManager.instance?.userData.cardData?.onDayChange();
  // Updates the shop for card boxes.
  dispatch(EventName.CARD_VIDEO_CHEST_CHANGE);
});
