/*
 * Connects the piggy bank to the entrances, the order bar, the popups, the day change and the
 * payment delivery. The callbacks look up the controllers only when they run, and apart from the
 * delivery they fall back to a harmless answer if there is none.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerPopup } from '#activity/popups/Popup';
import { BoardType } from '#framework/constants/BoardType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EnPayPointType } from '#schema/pb';
import { registerTrailingCell } from '#tasks/bar/sideCellRows';
import { orderRewarded } from '#tasks/orderMoments';
import { TaskRewardType } from '#tasks/TaskInterface';
import { registerDeliveryHandler } from '../delivery/paidMoments';
import { BankTaskView } from './BankTaskView';
import { BankTriggerType } from './BankViewController';
import { pigIdle } from './savings';

/*
 * Registers the entrance, order bar cell, automatic window and delivery of the piggy bank. A bought pig stays visible
 * until the player breaks it, even after its week.
 */

const rules = () => Entry.getController('BankController');
const page = () => Entry.getController('BankViewController');

registerEntrance(ClientButtonType.PIGGY_BANK, {
  canShow: () => rules()?.isAvailable() ?? false,
  onClick: () => page()?.displayView({ triggerType: BankTriggerType.MAIN }),
  countDown: () => rules()?.getCountdownTime() ?? 0,
  figure: () => ({ anim: Entry.getController('BankFloatingWindowController')?.getPigSpine() ?? pigIdle(0) }),
});

registerTrailingCell({
  cell: BankTaskView,
  boards: [BoardType.MAIN, BoardType.CUP, BoardType.CHEF],
  // Asks `isAvailable` and not `canShow`, because unclaimed diamonds must keep the cell visible
  // when nothing more can be saved.
  isWanted: () => rules()?.isAvailable() ?? false,
});

// Adds up the stars of the order. Without any, the sum is 0, and `savingsFor` turns that into the
// fixed amount.
orderRewarded.attach('BankController', ({ rewardItems }, from, runLater) => {
  const stars = rewardItems.filter(({ type }) => type === TaskRewardType.RewardStar);
  rules()?.tryAddScore(
    stars.reduce((sum, { count }) => sum + count, 0),
    from,
    runLater,
  );
});

registerPopup('BankViewTask', {
  view: 'BankViewController',
  flowAction: 'goOnWhenClosed',
  // An unclaimed reward makes the popup due even if it was shown before. A true answer also raises
  // the day's count, because `open` bypasses `autoShow`, which would otherwise count the window.
  isDue: () => {
    const isDue = page()?.canReward || (page()?.canShow && !page()?.hadAutoShow());
    if (isDue) page()?.addDayAutoShowCount();
    return isDue ?? false;
  },
  open: () => page()?.displayView({ triggerType: BankTriggerType.LOGIN }),
});

newDay.attach('BankController', () => page()?.clearDayAutoShowCount());

registerDeliveryHandler(EnPayPointType.PIGGY_BANK, {
  keep: (rewards) => {
    const bank = rules();
    // Throws instead of skipping the call, since a normal return would look as if the paid
    // diamonds had been stored.
    if (!bank) throw new Error('A paid piggy bank has arrived, but there is no BankController.');
    bank.onBankBuy(rewards);
  },
});
