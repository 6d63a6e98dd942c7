/*
 * Connects the main board pass to the rest of the game when the module is loaded. It registers the
 * look of the pass, its rule window and its share in order rewards, then attaches two handlers for
 * roses. The first handler decides whether an item's roses can be taken, the second adds them to
 * the pass. All callbacks look the controller up through `pass()` at the time of the call and cope
 * with a missing one.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked } from '#activity/playerLocation';
import { canEventTakeResource, giveResourceToEvent } from '#board/boardMoments';
import { ItemHelper } from '#board/items/ItemHelper';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { EnActivityType } from '#schema/pb';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { putOnMainBoard } from '#tasks/payout/putOnMainBoard';
import { TaskRewardType } from '#tasks/TaskInterface';
import { ROSE_ID } from './orders/RosePassTask';
import { registerPass } from './registerPass';

/* Registers the pass of the main board. Its points are called roses. */

const CONTROLLER_NAME = 'MainPassCardViewController';
/** Id of the item line whose items give roses. */
const ROSE_LINE_ID = '20038';

const pass = () => Entry.getController(CONTROLLER_NAME);

registerPass('MainPassCard', {
  folder: 'remote/-passCard/-mainPassCard/passCard/Prefab',
  redDot: RedDotType.MainPasscard,
  entrance: ClientActivityType.ROSE_PASS,
  cell: {
    name: 'MainEntrance',
    template: 'remote/-passCard/-mainPassCard/entrance/prefab/main_entrance',
    points: 'res_15',
  },
  helpWindow: 'MainRuleViewController',
  ranking: 'MainRankViewController',
  reminder: {
    popup: 'MainPassCardRemindViewTask',
    key: 'com.game.remind.main',
    figure: { file: 'CrownPopUp', animation: 'idle' },
  },
});

registerHelpWindow('MainRuleView', {
  folder: 'remote/-passCard/-mainPassCard/rule',
  seenFlag: new SeenInRun('main_rule_activtiy', EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD),
  run: () => pass()?.activity,
  go: () => {
    pass()?.hideView();
    goToBoard();
  },
  popup: {
    name: 'MainPassCardViewRuleTask',
    flowAction: 'goOnWhenClosed',
    // A missing controller counts as not playable, so the rules don't pop up then.
    isDue: () => !isMasked() && (pass()?.isPlayable ?? false),
  },
});

registerOrderShare({
  type: TaskRewardType.RosePassItem,
  picture: 'icon_stone_1',
  amount: () => 1,
  goodId: ROSE_ID,
  // Orders of other boards, and orders outside the playable time of the pass, get no stone.
  isGiven: (board) => board === BoardType.MAIN && (pass()?.isPlayable ?? false),
  giveShare({ count, goodId, from, payout }) {
    // Puts the stones down one by one: a count of 3 makes three calls, each for a single item.
    for (let stone = 0; stone < count; stone++) putOnMainBoard(goodId, from, payout);
  },
});

// Returns undefined for resources other than roses. For roses it returns true only if the pass is
// open and the item belongs to the rose line. Otherwise it shows a tip and returns false.
canEventTakeResource.attach(CONTROLLER_NAME, ({ itemId = '', resType }) => {
  if (resType !== ResourceType.Rose) return undefined;
  const rules = pass();
  if (!rules?.isOpen || !ItemHelper.isItemFromLine(itemId, ROSE_LINE_ID)) {
    TipsManager.instance?.show('UI_national_end');
    return false;
  }
  // Reports the points as they are at this moment. The roses of this item are added by the handler
  // below.
  trackEvent('magicplant_task_upload', { item_id: itemId, current_item_num: rules.passCardValue });
  return true;
});

// Checks only the resource type and that the controller exists. Whether the pass is open is
// checked by the handler above.
giveResourceToEvent.attach(CONTROLLER_NAME, ({ type, count }, from) => {
  const rules = pass();
  if (type !== ResourceType.Rose || !rules) return undefined;
  rules.earn(count, from);
  return true;
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    MainRuleViewController: HelpWindowController;
  }
}
