/*
 * Everything here runs once, when the module is imported, and hands callbacks to shared
 * registries. The callbacks look up the controllers at each call, so while the rules controller is
 * missing they give a neutral answer (no cell, no red dot, no popup) instead of an error. The
 * claim check `until` is shared by the cell, the entrance and the award popup, so these agree on
 * how long the race stays reachable.
 */
import { registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { isInMainModule } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { doubleEnergySpent, mergeScored } from '#board/boardMoments';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { SDKManager } from '#platform/SDKManager';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { RaceOpenSource } from '../racing/RacePageController';
import { type RankRewardController, registerRankReward } from '../racing/rankReward';
import type {} from './SpaceCompetitionViewController';
import { SpaceTravelEntrance } from './SpaceTravelEntrance';
import type {} from './SpaceTravelGameOverViewController';

/* Connects the space race to the boards, the order bar, entrances and automatic windows. */

const rules = () => Entry.getController('SpaceTravelController');
const page = () => Entry.getController('SpaceCompetitionViewController');

// No amount is passed, so `addUserScore` uses its default. No check for a running race is needed
// here, because the rules ignore points outside one.
mergeScored.attach('SpaceTravelController', () => rules()?.addUserScore());
doubleEnergySpent.attach('SpaceTravelController', () => rules()?.addUserScore());

/**
 * True while a reward is unclaimed. After play has ended, the page of the race can be opened only while this is true.
 */
const until = () => rules()?.hasRewardReceive() ?? false;
// On platforms without payment, the event has no cell in the order bar, only the entrance beside the room.
registerSideCell({
  cell: SpaceTravelEntrance,
  boards: [BoardType.MAIN],
  isWanted: () => SDKManager.Pay.hasPay && (rules()?.canVisit(until) ?? false),
});
registerEventEntrance(ClientActivityType.SPACE_TRAVEL, rules, {
  open: () => page()?.openFrom(RaceOpenSource.Entrance),
  redDot: RedDotType.SpaceTravel,
  until,
});

RedDotManager.setCondition(RedDotType.SpaceTravel, () => rules()?.hasRewardReceive() ?? false);

registerPopup('SpaceTravelAwardTask', {
  view: 'SpaceCompetitionViewController',
  flowAction: 'goOnWhenClosed',
  // Both checks are needed: `until` says that there is something to claim, `canVisit` that the
  // page may be opened at all.
  isDue: () => until() && rules()?.canVisit(until) === true,
});
registerPopup('SpaceTravelGameOverTask', {
  view: 'SpaceTravelGameOverViewController',
  flowAction: 'goOnWhenClosed',
  getEndTime: () => rules()?.activity?.offlineTime ?? 0,
  isDue: () => isInMainModule() && rules()?.isSummaryDue === true,
});

registerHelpWindow('SpaceTravelRuleView', {
  folder: 'remote/-spaceTravel/rule/prefab',
  seenFlag: seenInRecord(() => rules()?.record, 'autoPop'),
  run: () => rules()?.activity,
  popup: {
    name: 'SpaceTravelRuleTask',
    flowAction: 'endWhenClosed',
    // Without a controller the last term would be true, since it negates undefined. The `?? false`
    // before it keeps the popup away in that case.
    isDue: () => isInMainModule() && (rules()?.isPlayable ?? false) && !rules()?.checkGameOverTenMinit(false),
  },
  onClosed: () => {
    // The help window can also be closed while the page is already visible, and then the page must
    // not be opened a second time.
    if (rules()?.isPlayable && !page()?.isViewVisible) page()?.openFrom(RaceOpenSource.ByItself);
  },
});

registerRankReward('SpaceTravelRankRewardView', 'remote/-spaceTravel/reward/prefab');

/**
 * Types only: this lets `getController` accept both names, which are the view names registered
 * above plus "Controller".
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    SpaceTravelRankRewardViewController: RankRewardController;
    SpaceTravelRuleViewController: HelpWindowController;
  }
}
