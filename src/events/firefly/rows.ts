/*
 * Connects the firefly rules to moments of the board and of the saved data, with one handler for
 * each moment under a shared name. Spent power and newly produced fireflies go to the controller,
 * and the lantern it returns is handed on to the animation. Entering the main board checks again
 * for full lanterns.
 */
import { boardEntered, eventDataBorn, isEventBottle, itemPlaced } from '#board/boardMoments';
import { BornActivityType } from '#board/items/ItemDefine';
import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import { LANTERN } from './FireflyDefine';
import { showFireflies, showLamps } from './showFireflies';

/* Where the fireflies take part in the game. */

const NAME = 'FireflyController';

const rules = () => Entry.getController(NAME);

// ---- the board

resourceSpent.attach(NAME, (type, amount) => {
  if (type === ResourceType.Power) rules()?.onPowerConsume(amount);
});
isEventBottle.attach(NAME, (itemId) => rules()?.isBottleItem(itemId));
eventDataBorn.attach(NAME, ({ type, count }, producer) => {
  const event = rules();
  // `takeIn` runs at once and the animation is not awaited, so the rules already include the
  // firefly while it is still flying.
  if (event && type === BornActivityType.FIREFLY) void showFireflies(producer, event.takeIn(count));
});
itemPlaced.attach(NAME, ({ itemId = '' }, _grid, board) => {
  if (itemId !== LANTERN || board !== BoardType.MAIN) return;
  trackEvent('bottle_get', { bottle_id: itemId });
  PlayerManager.sync();
  startGuide('checkFireflyBottleGetGuide');
});
// The game was closed while one filled up.
boardEntered.attach(NAME, (board) => {
  if (board === BoardType.MAIN) showLamps();
});
