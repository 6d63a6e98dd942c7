/*
 * Importing this module connects the entrances, the red dot and the day change to the window's
 * controller. The controller is looked up on each call, and without one the entrances stay hidden.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the entrances, the red dot and the daily reset of the packs for live events. */

const gifts = () => Entry.getController('ThreeGiftPackViewController');

for (const type of [ClientActivityType.THREE_GIFT_PACK_ONE, ClientActivityType.THREE_GIFT_PACK_TWO]) {
  // Looked up each time, because an entrance can serve different events: a run with the parameter
  // "1062-26" gives the icon `icon_three_26`.
  const event = () => gifts()?.eventTypeOf(String(type)) ?? '';
  const icon = () => `icon_three_${event()}`;
  registerEntrance(type, {
    canShow: () => gifts()?.isShowActivityBtn(String(type)) ?? false,
    onClick: () => {
      gifts()?.showViewWithParam(String(type));
      return true;
    },
    countDown: () => gifts()?.intervalToClose(String(type)) ?? 0,
    icon,
    title: () => `icon_three_title_${event()}`,
    figure: () => ({ fileName: icon() }),
  });
}

// Compares with false, so that a missing controller shows no red dot.
RedDotManager.setCondition(RedDotType.ThreeLevelGift, () => gifts()?.threeGiftOpen === false);

newDay.attach('ThreeGiftPackViewController', () => {
  const window = gifts();
  if (window) window.threeGiftOpen = false;
});
