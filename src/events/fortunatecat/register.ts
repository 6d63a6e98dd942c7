import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { TaskType } from '#data/enums/TaskType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { drawCatReward, isCatWorking, starLevelOf } from '#tasks/cells/fortunateCat';
import { orderHandedIn } from '#tasks/orderMoments';
import { drawGift } from './catGifts';
import './FortunateCatTaskIcon';
import './FortunateCatTaskSpine';
import './FortunateCatTaskText';

/* Registers the entrance, the red dot and the order rewards of the lucky cat. */

const rules = () => Entry.getController('FortunateCatController');

isCatWorking.attach('FortunateCatController', () => rules()?.rightIsWorking ?? false);
drawCatReward.attach('FortunateCatController', (level) => (rules()?.rightIsWorking ? drawGift(level) : undefined));

orderHandedIn.attach('FortunateCatController', (order) => {
  if (order.taskType !== TaskType.CupLimitTask) rules()?.countOrder(starLevelOf(order));
});

newDay.attach('FortunateCatController', () => rules()?.renewDay());

RedDotManager.setCondition(RedDotType.FortunateCat, () => rules()?.hasOpenFreeRight === false);

registerEntrance(ClientActivityType.FORTUNATE_CAT, {
  canShow: () => {
    const cat = rules();
    // Hides the entrance during the first free time. `isInForceTime` alone is not enough: it can still be true after
    // this time, if the player was away when the time ended.
    const isFirstTime = cat?.rightIsWorking && cat.activityData?.isInForceTime;
    return cat?.isPlayable === true && cat.isParticipated && !isFirstTime;
  },
  onClick: () =>
    Entry.getController('FortunateCatViewController')?.showView(undefined, () => rules()?.handleOpenPanelReport(false)),
  redDot: RedDotType.FortunateCat,
});

registerPopup('ZcmRightOverTask', {
  isDue: () => rules()?.rightIsWorking === false && rules()?.showActivity === true,
  run: async () => !rules()?.rightOverCheck(),
});
