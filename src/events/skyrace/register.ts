/*
 * Wires the sky event into the shared systems when the module is loaded: board moments feed the
 * score, and entrances, red dots and windows ask the event's controllers for their state. Little
 * state lives here. Nearly every callback looks its controller up again, so a controller that does
 * not exist leads to a fallback such as false or 0 instead of an error. The seen flags are the
 * exception: they are shared between a click handler or window and the condition that reads them.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { doubleEnergySpent, mergeScored } from '#board/boardMoments';
import { startGuide } from '#common/guides';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EnActivityType, EnPayPointType } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { registerDeliveryHandler } from '#store/delivery/paidMoments';
import { rainbowChanged } from '#tasks/bar/rainbowChanged';
import { RaceOpenSource } from '../racing/RacePageController';
import { type RankRewardController, registerRankReward } from '../racing/rankReward';
import { noteGiftSeen } from './noteGiftSeen';
import type {} from './SkyCompetitionViewController';
import { SkyEntrance } from './SkyEntrance';
import type {} from './SkyLimitGiftViewController';
import type {} from './SkyTaskController';
import type {} from './SkyWishViewController';
import { showRainbow } from './showRainbow';

/* Connects the balloon race to the boards, the order bar, entrances and automatic windows. */

const EVENT = EnActivityType.ACTIVITY_TYPE_SKY;
/**
 * Functions rather than constants, because registration runs at load time, when the controllers
 * may not exist yet.
 */
const rules = () => Entry.getController('SkyController');
const page = () => Entry.getController('SkyCompetitionViewController');
const limitGift = () => Entry.getController('SkyLimitGiftViewController');
/**
 * Set by a click on the gift entrance and read by the SkyMeteor red dot, so both must use this one
 * instance.
 */
const giftSeen = new SeenInRun('click_meteor_gift_icon', EVENT);
const hasUnclaimedReward = () => rules()?.hasRewardReceive() ?? false;
const until = () => rules()?.until() ?? false;

// No amount is passed, so addUserScore works with its own default, unlike the test action below,
// which passes 50.
mergeScored.attach('SkyTravelController', () => rules()?.addUserScore());
doubleEnergySpent.attach('SkyTravelController', () => rules()?.addUserScore());
newDay.attach('SkyTravelController', () => rules()?.onDayChange());
// The promise is dropped on purpose with void, as nothing waits for the animation. showRainbow
// itself checks whether a rainbow is running.
rainbowChanged.attach('SkyController', (bar) => void showRainbow(bar));

registerEventCell(SkyEntrance, rules, { boards: [BoardType.MAIN, BoardType.CUP], until: hasUnclaimedReward });
registerEventEntrance(ClientActivityType.SKY, rules, {
  open: () => page()?.openFrom(RaceOpenSource.Entrance),
  redDot: RedDotType.SkyMatch,
  until,
});
registerEntrance(ClientButtonType.SKY_LIMIT_GIFT, {
  canShow: () => limitGift()?.canShowLimitGift() ?? false,
  onClick: () => {
    // The mark comes before the refresh because the condition of SkyMeteor reads giftSeen. In the
    // opposite order the dot would be evaluated with the old value and could stay lit.
    giftSeen.mark();
    refreshRedDots(RedDotType.SkyMeteor);
    limitGift()?.tryShowGiftView('home');
  },
  redDot: RedDotType.SkyMeteor,
  // Without a controller or an activity the countdown gets 0.
  countDown: () => rules()?.activity?.intervalToOffline() ?? 0,
});

RedDotManager.setCondition(RedDotType.SkyMatch, hasUnclaimedReward);
// The comparison with true turns the undefined of an absent controller into false.
RedDotManager.setCondition(RedDotType.SkyMeteor, () => !giftSeen.isSeen && limitGift()?.canShowLimitGift() === true);

// Same gift condition as SkyMeteor but with its own flag, so marking giftSeen alone does not clear
// this dot.
RedDotManager.setCondition(
  RedDotType.SkyTaskMeteor,
  () => !noteGiftSeen.isSeen && limitGift()?.canShowLimitGift() === true,
);

registerPopup('SkyCompetitionViewTask', {
  view: 'SkyCompetitionViewController',
  flowAction: 'endWhenOpened',
  // An unclaimed reward alone is not enough: canVisit must also agree, and it receives the
  // function until itself, not its current value.
  isDue: () => hasUnclaimedReward() && rules()?.canVisit(until) === true,
});

registerOpeningPage('SkyOpenView', {
  folder: 'remote/-activity/-sky/open/prefab',
  event: EVENT,
  popup: 'SkyOpenViewTask',
  onShown: () => void startGuide('SkyOpenGuideChecker'),
  invitation: {
    isDue: () => rules()?.isPlayable ?? false,
    seenFlag: seenInRecord(() => rules()?.record, 'hadAutoShow'),
    go: () => page()?.openFrom(RaceOpenSource.ByItself),
    hidesCloseButton: true,
  },
  endContent: {
    // Only players who joined get the closing page. For the others isJoinActivity is not true, so
    // the event ends without it.
    isDue: () => rules()?.isActivityEnd === true && rules()?.isJoinActivity() === true,
    seenFlag: seenInRecord(() => rules()?.record, 'hadSettle'),
    getNodeValues: () => {
      const { biStage = 1, rainbowRewardCount = 0 } = rules()?.record ?? {};
      const wishes = Entry.getController('SkyTaskController')?.wishesMade ?? 0;
      // Adds wishes, rainbow rewards and one gift for each stage before the current one. With 3
      // wishes, 2 rainbow rewards and stage 4 the count is 3 + 2 + 4 - 1 = 8. With no record and
      // no wishes it is 0.
      return { fly_times: biStage, gift_count: wishes + rainbowRewardCount + biStage - 1 };
    },
  },
});

registerHelpWindow('SkyRuleView', {
  folder: 'remote/-activity/-sky/rule/prefab',
  seenFlag: new SeenInRun('sky_first_open', EVENT),
  run: () => rules()?.activity,
  go: () => page()?.goToBoard(),
});

registerRankReward('SkyTravelRankRewardView', 'remote/-activity/-sky/reward/prefab');

/** Bought stars are saved with their wish, or granted at once if the wish has ended. */
registerDeliveryHandler(EnPayPointType.WISH_GIFT, {
  keep: (rewards) => rules()?.wish.keepBought(rewards),
  show: ({ rewards }) => Entry.getController('SkyWishViewController')?.showBoughtRewards(rewards),
});

registerTestAction('PayTest', () => rules()?.addUserScore(50));

/**
 * Merges the three windows registered above into the interface, so that looking them up by name is
 * typed. Each key is the registered name followed by "Controller". This exists for the type
 * checker only and creates no controller.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    SkyOpenViewController: OpeningPageController;
    SkyRuleViewController: HelpWindowController;
    SkyTravelRankRewardViewController: RankRewardController;
  }
}
