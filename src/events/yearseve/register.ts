/*
 * Attaches the firecracker and zodiac sign event to the rest of the game while the module is
 * imported; nothing here is exported for others to call. Board moments feed the event controller,
 * entrances and the event center open the two pages, and tutorials reach into those pages for
 * areas and steps. The callbacks keep no state of their own: each one asks a controller at the
 * moment it runs. The plain import of ZodiacFreeBox is there for what that module does when it
 * loads.
 */
import { newDay } from '#activity/day/newDay';
import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { registerEntrance } from '#activity/entrances/Entrance';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { boardEntered, itemProduced } from '#board/boardMoments';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { hasBegun, isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import './ZodiacFreeBox';
import { openOnceADay } from './openWhipAutomatically';
import { whipRulesSeen } from './whipRulesSeen';
import { openWhip, YearsEveEntrance } from './YearsEveEntrance';

/* Connects the zodiac event to the board, the order bar, entrances and automatic windows. */

const EVENT = EnActivityType.ACTIVITY_TYPE_YEAR_EVE;
const FOLDER = 'remote/-activity/-yearseve';

/**
 * These are functions, so that the controller is looked up at call time and not during the import.
 * A lookup can give undefined, which is why the callers use optional chaining and a default such
 * as `false`.
 */
const rules = () => Entry.getController('YearsEveController');
const whipPage = () => Entry.getController('BangerWhipViewController');
const prayPage = () => Entry.getController('YearsEvePrayViewController');

itemProduced.attach('YearsEveController', (result, at) => rules()?.addBanger(result, at));
boardEntered.attach('YearsEveController', openOnceADay);
// Sets the flag again on each new day. An assignment cannot go through optional chaining, so the
// controller is checked first.
newDay.attach('YearsEveController', () => {
  const event = rules();
  if (event) event.firstEnterBoardView = true;
});

registerEventCell(YearsEveEntrance, rules);

registerEntrance(ClientActivityType.YEAR_EVE_ZODIAC, {
  canShow: () => SDKManager.Pay.hasPay && (rules()?.canVisit('endOfShow') ?? false),
  onClick: () => prayPage()?.showView(),
});

registerCenterEvent(EVENT, {
  isVisible: () => SDKManager.Pay.hasPay && (rules()?.isButtonShow() ?? false),
  // The level is checked first, so a player below the required level sees that message even while
  // the event is playable. The first branch also catches a missing controller, so `event` is
  // defined in the branches after it. If no branch applies, the click does nothing.
  onClick: () => {
    const event = rules();
    if (!event?.levelCanPlay) TipsManager.instance?.show('UI_tishi_lowlevel');
    else if (event.isPlayable) openWhip();
    else if (event.activity?.isOnlineButNotOpen()) showComingSoon();
  },
});

registerOpeningPage('YearsEveEnterView', {
  folder: `${FOLDER}/enterpanel/prefab`,
  event: EVENT,
  popup: 'YearsEveActivityOpenTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.activityData, 'isParticipated'),
    isDue: () => rules()?.isPlayable ?? false,
  },
});

registerHelpWindow('BangerWhipRuleView', {
  folder: `${FOLDER}/bangerwhip/prefab`,
  seenFlag: whipRulesSeen,
  run: () => rules()?.activity,
});
registerHelpWindow('ZodiacRuleView', {
  folder: `${FOLDER}/zodiac/prefab`,
  seenFlag: new SeenInRun('zodiac_first_open', EVENT),
  run: () => rules()?.activity,
  // `goToBoard` is passed to `hideView` and not called here, so the page decides when it runs.
  go: () => prayPage()?.hideView(goToBoard),
});

registerGuide('YearsEveCreateChecker', '220110', isNew);
// The comparison with `true` turns a missing page into `false`, so this tutorial cannot start
// before the whip page is active.
registerGuide('BangerWhipChecker', '220112', (name) => isNew(name) && whipPage()?.getView()?.isActive() === true);
registerGuide('CombineZodiacChecker', '220114', (name) => {
  const page = prayPage()?.getView();
  // The tutorial gives the player two signs, but only the first time. After an interruption, it starts again only if
  // the player still has them.
  return isNew(name) && page?.isActive() === true && (!hasBegun(name) || page.hasTutorialSigns);
});
registerEntranceLocation('YearsEveCreate', 'YearsEveEntrance');
registerEntranceLocation('BangerWhipTask', 'YearsEveEntrance');
// Areas are measured when the tutorial asks for them. While the page does not exist, the result is
// undefined.
registerLocation('BangerNum', () => whipPage()?.getView()?.rectOf('banger_count_root'));
registerLocation('BangerWhip', () => whipPage()?.getView()?.rectOf('banger_whip_root'));
registerLocation('ZodiacMerge', () => prayPage()?.getView()?.rectOf('exchange_btn'));
registerLocation('MouseZodiac', () => prayPage()?.getView()?.rectOf('zodiac1'));
registerLocation('MonkeyZodiac', () => prayPage()?.getView()?.rectOf('zodiac9'));
registerLocation('MiddleReward', () => prayPage()?.getView()?.rectOf('offered'));
registerStep('HangBanger', () => whipPage()?.getView()?.tryAddBangerWhip());
registerStep('SelectZodiac', () => prayPage()?.getView()?.selectTutorialSigns());
registerStep('Pray', () => {
  // Does not wait for the animations, so the tutorial can end now.
  void prayPage()?.getView()?.exchangeRewards();
});

// 50 firecrackers are enough for three full chains of 16, with 2 left over.
registerTestAction('AddBanger', () => rules()?.giveBangers(50));

/**
 * Adds types only and has no effect at runtime. The keys are the window names registered above,
 * followed by `Controller`.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    BangerWhipRuleViewController: HelpWindowController;
    ZodiacRuleViewController: HelpWindowController;
  }
}
