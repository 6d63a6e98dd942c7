/*
 * Registers the event's callbacks once, when it is imported, and exports no values. Merges and
 * board focus call the event controller directly; the order bar, the event centre and the windows
 * get functions to call later. These keep no state of their own: they look the controller up,
 * allow for a missing one, and answer from its current data.
 */
import { ActivityType } from '#activity/ActivityType';
import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { goToEventCell, registerEventCell } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInBoard, isMasked } from '#activity/playerLocation';
import { boardFocused, itemsMerged } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from '#store/eventPacks/EventPackController';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { flyToEntrance, registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import './guides';
import { HalloweenEntrance } from './HalloweenEntrance';

/* Connects the Halloween event to the boards, the order bar, entrances and automatic windows. */

const NAME = 'HalloweenController';
const EVENT = EnActivityType.ACTIVITY_TYPE_HALLOWEEN;
const FOLDER = 'remote/-activity/-halloween';

/**
 * Looked up on each call instead of stored, so a callback still works if the controller appears
 * after the registration.
 */
const rules = () => Entry.getController(NAME);
const page = () => Entry.getController('HalloweenActivityViewController');

itemsMerged.attach(NAME, (result, at) => {
  // createActivityItem() also counts the merge towards the next stick, so it has to run for each
  // one. It returns true if the merge paid a stick, and only then dispatchPassCard() follows.
  if (rules()?.createActivityItem(result)) rules()?.dispatchPassCard(result, at);
});
boardFocused.attach(NAME, () => rules()?.checkActivityAutoPop());

registerEventCell(HalloweenEntrance, rules, {
  boards: [BoardType.MAIN, BoardType.CUP],
  until: () => rules()?.hasReward ?? false,
});

registerOrderShare({
  type: TaskRewardType.HalloweenHammer,
  giveShare: (share) => flyToEntrance(share, ResourceType.Hammer, rules()?.halloweenData?.activityId),
});

registerCenterEvent(EVENT, {
  isVisible: () => {
    const event = rules();
    // The end is tested first, so isButtonShow() has no say afterwards: an ended event stays
    // visible only with payment available and startViewOpen set.
    if (event?.isActivityEnd) return SDKManager.Pay.hasPay && event.halloweenData?.startViewOpen === true;
    return event?.isButtonShow() ?? false;
  },
  onClick: () => {
    const event = rules();
    // A missing controller also ends here, because !undefined is true, so the branches below can
    // use the event without a check.
    if (!event?.levelCanPlay) TipsManager.instance?.show('UI_tishi_lowlevel');
    else if (event.isPlayable) goToBoard();
    else if (event.isActivityEnd) Entry.getController('HalloweenEndViewController')?.showView();
    else showComingSoon();
  },
});

registerOpeningPage('HalloweenStartView', {
  folder: `${FOLDER}/start/prefab`,
  event: EVENT,
  popup: 'HalloweenStartViewTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.halloweenData, 'startViewOpen'),
    seenAfter: 'entering',
    // Both have to hold, and a missing controller counts as not playable.
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
    go: () => {
      trackEvent('halloween_join');
      goToEventCell(EVENT);
    },
  },
  onShown: () => trackEvent('halloween_open'),
});

registerHelpWindow('HalloweenRuleView', {
  folder: `${FOLDER}/rule/prefab`,
  seenFlag: new SeenInRun('Halloween_rule_activtiy', EVENT),
  run: () => rules()?.activity,
});

registerEventPacks('HalloweenGiftpack', {
  event: EVENT,
  rows: ActivityType.Halloween,
  daily: '180042',
  folder: `${FOLDER}/gift_pack`,
  entrance: ClientButtonType.HALLOWEEN_GIFTPACK,
  redDot: RedDotType.HalloweenGiftPack,
  offer: {
    when: 'alsoAfterClosing',
    after: 'gamePacksAfter',
    left: 'ActivityGiftPackShowTime',
    type: 4,
    // A page controller that does not exist counts as a closed page, since !undefined is true.
    mayOffer: () => !isInBoard() && !page()?.isViewVisible,
  },
  report: { opened: 'threelevel_gift_open', name: 'halloween' },
});

declare module '#framework/classes/Controllers' {
  // Types only, nothing runs here. The names are the ones registered above plus Controller or
  // ViewController, so a renamed window has to be renamed here too, or getController() is checked
  // against the old name.
  interface Controllers {
    HalloweenStartViewController: OpeningPageController;
    HalloweenRuleViewController: HelpWindowController;
    HalloweenGiftpackController: EventPackController;
    HalloweenGiftpackViewController: EventPackViewController;
  }
}
