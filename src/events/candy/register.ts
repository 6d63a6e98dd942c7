/*
 * Connects the candy town to the rest of the game as soon as it is imported; nothing here has to
 * be called. The handlers look up their controllers only when they run, so they do nothing while a
 * controller does not exist. Moments of the board go to the rules, and the entrance opens the page
 * of the town. After play, `isOver` decides both whether the results pop up and whether the
 * opening page shows them, with `showResults` filling in the medals.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInMainModule } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { itemProduced, itemsMerged, mergeShown } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { registerPass } from '#pass/registerPass';
import { EnActivityType } from '#schema/pb';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { CandyEntrance } from './CandyEntrance';
import { endPageSeen, invitationSeen } from './seen';

/* Registers the candy town with the board, the order bar, the entrances, the pass and the store. */

const EVENT = EnActivityType.ACTIVITY_TYPE_CANDY;
const FOLDER = 'remote/-candy';
const PASS = 'remote/-passCard/-candyPassCard';

const rules = () => Entry.getController('CandyController');
const page = () => Entry.getController('CandyViewController');
const pass = () => Entry.getController('CandyPassCardViewController');

// Counting and showing are separate moments: candies are counted when the merge happens, and the
// next step of the town is shown when the merge has been shown.
itemsMerged.attach('CandyController', (result, at) => rules()?.countMerge(result, at));
mergeShown.attach('CandyController', (result) => rules()?.showStepAfterMerge(result));
itemProduced.attach('CandyController', (result, at) => rules()?.countProduction(result, at));

registerEventCell(CandyEntrance, rules);
registerEventEntrance(ClientActivityType.CANDY_MATCH, rules, { open: () => page()?.showView() });

/**
 * The comparisons with `true` turn a missing controller into false. A player below the required
 * level, or one who never saw the invitation, gets no results.
 */
const isOver = () => rules()?.isActivityEnd === true && rules()?.levelCanPlay === true && invitationSeen.isSeen;
registerOpeningPage('CandyEnterPanelView', {
  folder: `${FOLDER}/enterpanel/prefab`,
  event: EVENT,
  popup: 'CandyFirstEnterTask',
  invitation: { seenFlag: invitationSeen, seenAfter: 'opening', isDue: () => rules()?.isPlayable ?? false },
  endContent: { seenFlag: endPageSeen, isDue: isOver, getNodeValues: showResults },
});
// Stops being due once the results were seen, so they pop up for one event run only once. It also
// waits until the player is in the main module.
registerPopup('CandyActivityOverTask', {
  view: 'CandyEnterPanelViewController',
  flowAction: 'goOnWhenClosed',
  getEndTime: () => rules()?.activity?.offlineTime ?? 0,
  isDue: () => isInMainModule() && isOver() && !endPageSeen.isSeen,
});

/**
 * Fills the results from the record. Without a record the defaults apply: no medals, an empty
 * count and `no_match` visible.
 */
function showResults(page: BaseView): Record<string, string | boolean> {
  const { rankidList = [], rewardCnt = 0 } = rules()?.record ?? {};
  const medals = page.getNodeWithName('medals');
  // Medals of an earlier call are removed first, or they would add up each time the page is
  // filled.
  medals?.destroyAllChildren();
  for (const place of rankidList) medals?.addChild(medalFor(place, page.getAssetWithName('town', SpriteAtlas)));
  return {
    finish_counts: rewardCnt ? i18nManager.getLabel('candy_trips', [rewardCnt]) : '',
    no_match: rewardCnt === 0,
  };
}

/** Creates the medal for the player's place in a finished match. */
function medalFor(place: number, pictures: SpriteAtlas | undefined): Node {
  const medal = new Node(`place_${place}`);
  const sprite = medal.addComponent(Sprite);
  sprite.sizeMode = SpriteSize.Raw;
  // The pictures in the atlas are named after the place: place 1 uses the picture '1'.
  sprite.spriteFrame = pictures?.getSpriteFrame(String(place));
  return medal;
}

/**
 * Closes the pass and the town before going to the board, so that neither stays open over it.
 * Either of them may not exist. The help windows and the pass share this.
 */
const closeAndGoToBoard = () => {
  for (const window of [pass(), page()]) window?.hideView();
  goToBoard();
};
registerHelpWindow('CandyMatchRuleView', {
  folder: `${FOLDER}/match/prefab`,
  seenFlag: new SeenInRun('candy_match_rules_seen', EVENT),
  run: () => rules()?.activity,
  go: closeAndGoToBoard,
});

registerPass('CandyPassCard', {
  folder: `${PASS}/passcard/prefab`,
  redDot: RedDotType.CandyPassCard,
  entrance: ClientActivityType.CANDY_PASS,
  // The pass disappears with the end of play, unlike the town, which still has results to show.
  isShownAfterEnd: () => false,
  helpWindow: 'CandyPassRuleViewController',
  openPlayPage: closeAndGoToBoard,
  reminder: {
    popup: 'CandyPassCardRemindViewTask',
    key: 'com.game.remind.candy',
    from: 'candyLevel',
    figure: { file: 'dafenche', animation: 'animation' },
  },
});
// Has its own seen flag, so reading the rules of the town does not mark the rules of the pass as
// seen.
registerHelpWindow('CandyPassRuleView', {
  folder: `${PASS}/rule`,
  seenFlag: new SeenInRun('candy_pass_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  go: closeAndGoToBoard,
});

registerEventPacks('CandyGiftPack', {
  event: EVENT,
  rows: ActivityType.Candy,
  folder: `${FOLDER}/gift/prefabs`,
  entrance: ClientActivityType.CANDY_GIFT,
  offer: { when: 'fromOpening', after: 'eventPacksAfter', left: 'CandyGiftPackShowTime', type: 2 },
  report: { opened: 'threelevel_gift_open', name: 'candy' },
});

/**
 * No class is written for these three controllers: they belong to the windows registered above.
 * Their names are declared here so that `Entry.getController` knows their types.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    CandyEnterPanelViewController: OpeningPageController;
    CandyMatchRuleViewController: HelpWindowController;
    CandyPassRuleViewController: HelpWindowController;
  }
}
