/*
 * Connects the dice trip to the rest of the game as soon as the module is imported: it exports
 * nothing, and its calls hand callbacks to the registries for the order bar, orders, event center,
 * pages, popups and store. The callbacks look up the controllers when they run. Most important are
 * two answers of the ChristmasController: isPlayable opens the ways into the event, and
 * hasUnclaimedGift keeps a won reward within reach. The declaration at the end adds the types of
 * the controllers that belong to the registered pages and packs.
 */
import { ActivityType } from '#activity/ActivityType';
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { type RewardHistoryController, registerRewardHistory } from '#activity/kit/pages/rewardHistoryPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInBoard, isInMainModule, isOnTab, isScreenClear } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { isEventNew } from '#activity/signin/SignInViewController';
import { guideManager } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import type { Sprite } from '#engine/components/Sprite';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { EnActivityType, type MonopolyAwardRecordData } from '#schema/pb';
import type { EventPackController } from '#store/eventPacks/EventPackController';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { flyToEntrance, registerOrderShare, starsPerPoint } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { ChristmasEntrance } from './ChristmasEntrance';
import { MonopolyCupType } from './TripBoard';

/* Registers the dice trip with the order bar, the orders, the entrances and the store. */

const EVENT = EnActivityType.ACTIVITY_TYPE_CHRISTMAS;
const FOLDER = 'remote/-activity/-christmas';
const REPORTED_EVENT = { activity_name: 'christmas' } as const;
/** Orders on these boards give snow. */
const BOARDS = [BoardType.MAIN, BoardType.CUP];

/**
 * Looked up at each use, because the controllers may not exist yet when this module is loaded. The
 * result can be undefined, hence the `?.` and the fallbacks below.
 */
const rules = () => Entry.getController('ChristmasController');
const board = () => Entry.getController('MonopolyViewController');
const invitation = () => Entry.getController('ChristmasActivityOpenViewController');

isEventNew.attach('ChristmasController', () => {
  const trip = rules();
  // matchUnlocked becomes true with the first die, so the event counts as new until then: 29 snow
  // are not enough, 30 are.
  return trip?.activity?.isOpenCanPlay() === true && !trip.christmasData?.matchUnlocked;
});

registerEventCell(ChristmasEntrance, rules, {
  boards: BOARDS,
  until: () => rules()?.hasUnclaimedGift ?? false,
});

registerOrderShare({
  type: TaskRewardType.ChristmasValue,
  picture: 'icon_snowflake',
  // Rounds down. At a rate of 10 stars per point, 29 stars would give 2 snow, and an order with 9
  // stars none. Orders for cards have a rate of their own.
  amount: ({ stars, isForCards }) =>
    Math.floor(stars / starsPerPoint(isForCards ? 'diceCardStarsPerPoint' : 'diceStarsPerPoint')),
  isGiven: (board) => BOARDS.includes(board) && (rules()?.isPlayable ?? false),
  giveShare(share) {
    const event = rules();
    if (!event) return;
    // Has to be set before addSnow, so that the flag is in place while the dice change.
    event.isFromTaskAddDick = true;
    event.addSnow(share.count);
    flyToEntrance(share, ResourceType.IceDice, event.activity?.id.toString());
  },
});

registerCenterEvent(EVENT, {
  isVisible: () => rules()?.showActivity ?? false,
  onClick() {
    const event = rules();
    // The order of the checks decides where the click leads. A waiting reward comes before the
    // test for an active event, because it can be claimed after play too. The invitation is left
    // for players in the main module who have not taken part yet.
    if (!event?.checkLevelCanPlayAndShowTip()) return;
    if (event.hasUnclaimedGift) board()?.showView(1);
    else if (event.isActivityOpen && (event.isParticipated || !isInMainModule())) goToBoard('here');
    else invitation()?.showView();
  },
});

registerOpeningPage('ChristmasActivityOpenView', {
  folder: `${FOLDER}/activity/prefab`,
  event: EVENT,
  popup: 'ChristmasActivityOpenTask',
  beforeOpening: () => trackEvent('activity_open', REPORTED_EVENT),
  invitation: {
    seenFlag: seenInRecord(() => rules()?.record, 'isParticipated'),
    isDue: () => rules()?.isPlayable ?? false,
    go() {
      if (!isOnTab(TabStage.Board)) trackEvent('activity_join', REPORTED_EVENT);
      goToBoard('anywhere');
    },
    hidesCloseButton: true,
  },
  endContent: {
    seenFlag: seenInRecord(() => rules()?.record, 'hadSettle'),
    isDue: () => rules()?.needSettle() ?? false,
    getNodeValues: () => ({ count: rules()?.record?.rewardCnt ?? 0, gift: rules()?.record?.giftNum ?? 0 }),
  },
  onClosed(isOver) {
    PlayerManager.sync();
    // The help follows the invitation, not the window at the end of the event. `void` leaves the
    // promise running, so closing does not wait for the delay.
    if (!isOver) void showHelpLater();
  },
});

/** Seconds from the invitation to the help window. */
const HELP_DELAY_SECONDS = 2;
async function showHelpLater(): Promise<void> {
  await delayPromise(HELP_DELAY_SECONDS);
  // Checked after the delay and not before, because in the meantime the player can leave the board
  // or open a window, a guide can start, and play can end.
  const isFree = isInBoard() && isScreenClear() && !guideManager()?.isExecuting();
  if (isFree && rules()?.isPlayable) Entry.getController('ChristmasRuleViewController')?.showView();
}

registerHelpWindow('ChristmasRuleView', {
  folder: `${FOLDER}/rule/prefab`,
  seenFlag: new SeenInRun('christmas_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  go() {
    board()?.hideView();
    goToBoard('here');
  },
});

/** Opens the board automatically if there is a reward to claim. */
registerPopup('RichManAccountShowViewTask', {
  view: 'MonopolyViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => rules()?.hasUnclaimedGift ?? false,
});

registerRewardHistory<MonopolyAwardRecordData>('MonopolyAwardRecordView', {
  folder: `${FOLDER}/awardrecord/prefab`,
  book: () => rules()?.trip.board?.latestRewards,
  // A record holds either a reward or points. With a propId the row lists the rewards of that
  // bundle; without one it shows the score next to a cup. The defaults stand in for fields that
  // the record leaves out.
  createRow: ({ propId = '', score = 0, cupType = MonopolyCupType.NORMAL, timestamp: time = 0 }) => {
    if (propId) return { time, rewards: FunctionsUtils.convertConfigPropsToPbDatas(propId) };
    const renderPicture = (picture: Sprite) => {
      const frame = picture.atlas?.getSpriteFrame(`cup_${cupType}`);
      // If the atlas has no frame for this cup, the picture keeps the one it has.
      if (frame) picture.spriteFrame = frame;
    };
    return {
      time,
      rewards: [],
      name: 'christmas_score',
      count: score,
      isSpecial: cupType === MonopolyCupType.GOLD,
      renderPicture,
    };
  },
});

registerEventPacks('ChristmasPackage', {
  event: EVENT,
  rows: ActivityType.Christmas,
  daily: '180055',
  folder: `${FOLDER}/giftpackage/prefab`,
  entrance: ClientActivityType.CHRISTMAS_GIFT,
  redDot: RedDotType.ChristmasGiftPack,
  offer: {
    when: 'fromOpening',
    after: 'gamePacksAfter',
    left: 'ChristmasGiftPackShowTime',
    type: 4,
    // No offer while the player is on an order board or has the trip open. If the page's
    // controller does not exist yet, the page counts as not visible.
    mayOffer: () => !isInBoard() && !board()?.isViewVisible,
  },
  report: { opened: 'threelevel_gift_open', name: 'christmas', resource: ResourceType.IceDice },
});

declare module '#framework/classes/Controllers' {
  // Types without any effect at run time. The keys are built from the names passed to the
  // registrations above, so both have to change together.
  interface Controllers {
    ChristmasActivityOpenViewController: BaseViewController;
    ChristmasRuleViewController: HelpWindowController;
    MonopolyAwardRecordViewController: RewardHistoryController;
    ChristmasPackageController: EventPackController;
    ChristmasPackageViewController: EventPackViewController;
  }
}
