/*
 * Importing this module attaches the race to score moments, the order bar, the entrance, the red
 * dot and the popups. The rules and the page are fetched inside each callback, not at import, so
 * the order in which controllers come into being does not matter here. Whether a reward waits is
 * asked through `hasRewardReceive`, which therefore decides the red dot, the award popup and the
 * access after play.
 */
import { registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/helpWindow';
import { seenInRecord } from '#activity/kit/Seen';
import { registerPopup } from '#activity/popups/Popup';
import { isInMainModule } from '#activity/popups/where';
import { doubleEnergySpent, mergeScored } from '#board/boardMoments';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ClientActivityType } from '#framework/GameEnum';
import { SDKManager } from '#platform/SDKManager';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { Visit } from '../racing/RacePageController';
import { type RankRewardController, registerRankReward } from '../racing/rankReward';
import type {} from './SpaceCompetitionViewController';
import { SpaceTravelEntrance } from './SpaceTravelEntrance';
import type {} from './SpaceTravelGameOverViewController';

/* Where the space race takes part in the game. */

const rules = () => Entry.getController('SpaceTravelController');
const page = () => Entry.getController('SpaceCompetitionViewController');

// Both moments count the same way: one call with the default amount, whatever was merged or spent.
mergeScored.attach('SpaceTravelController', () => rules()?.addUserScore());
doubleEnergySpent.attach('SpaceTravelController', () => rules()?.addUserScore());

/** As long as a prize waits it can be fetched here. */
const until = () => rules()?.hasRewardReceive() ?? false;
// Where nothing is for sale the race has its entrance beside the room alone.
registerSideCell({
  cell: SpaceTravelEntrance,
  boards: [BoardType.MAIN],
  // `until` is handed over as a function, so `canVisit` can ask for the state of the reward at the
  // moment it needs it.
  isWanted: () => SDKManager.Pay.hasPay && (rules()?.canVisit(until) ?? false),
});
registerEventEntrance(ClientActivityType.SPACE_TRAVEL, rules, {
  open: () => page()?.visit(Visit.Entrance),
  redDot: RedDotType.SpaceTravel,
  until,
});

RedDotManager.setCondition(RedDotType.SpaceTravel, () => rules()?.hasRewardReceive() ?? false);

registerPopup('SpaceTravelAwardTask', {
  view: 'SpaceCompetitionViewController',
  ends: 'goOnWhenClosed',
  isDue: () => until() && rules()?.canVisit(until) === true,
});
registerPopup('SpaceTravelGameOverTask', {
  view: 'SpaceTravelGameOverViewController',
  ends: 'goOnWhenClosed',
  // Without a current activity the end time is 0.
  lasts: () => rules()?.activity?.offlineTime ?? 0,
  isDue: () => isInMainModule() && rules()?.isLookBackDue === true,
});

registerHelpWindow('SpaceTravelRuleView', {
  folder: 'remote/-spaceTravel/rule/prefab',
  seen: seenInRecord(() => rules()?.record, 'autoPop'),
  run: () => rules()?.activity,
  popup: {
    name: 'SpaceTravelRuleTask',
    ends: 'endWhenClosed',
    // The popup needs the main module, a playable race and a negative answer from
    // `checkGameOverTenMinit`.
    isDue: () => isInMainModule() && (rules()?.isPlayable ?? false) && !rules()?.checkGameOverTenMinit(false),
  },
  // Whoever knows the rules is led to the race.
  onClosed: () => {
    // Two cases end without a visit: play is over, or the player already has the page in view.
    if (rules()?.isPlayable && !page()?.isViewVisible) page()?.visit(Visit.ByItself);
  },
});

registerRankReward('SpaceTravelRankRewardView', 'remote/-spaceTravel/reward/prefab');

/**
 * Declares the controllers of the two windows registered above, so that looking them up by name is
 * typed. It adds nothing at run time.
 */
declare module '#framework/Controllers' {
  interface Controllers {
    SpaceTravelRankRewardViewController: RankRewardController;
    SpaceTravelRuleViewController: HelpWindowController;
  }
}
