/*
 * Connects the mid-autumn event to the shared pass, help, pack and popup code. Importing the
 * module is enough, because the calls at the top level register everything by name. The popup at
 * the end works on the window of the registered packs: isDue compares the time since that window
 * was seen with a wait that depends on the number of offers today, and open raises this number and
 * shows the window.
 */
import { ActivityType } from '#activity/ActivityType';
import { BaseActivityController } from '#activity/BaseActivityController';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInMainModule } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { registerPass } from '#pass/registerPass';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from '#store/eventPacks/EventPackController';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';

/* Registers the pass, its help window and the packs of the mid-autumn event. */

const EVENT = EnActivityType.ACTIVITY_TYPE_MIDATUM;
const FOLDER = 'remote/-activity/-midautumn';

registerPass('MidAtumPassCard', {
  folder: `${FOLDER}/passcard/main/prefab`,
  redDot: RedDotType.MidAtumPasscard,
  helpWindow: 'MidAtumPassCardRuleViewController',
  ranking: 'MidAtumRankViewController',
  reminder: {
    popup: 'MidAtumPassCardRemindViewTask',
    key: 'com.game.remind.midatum',
    figure: { file: 'phbjl', animation: 'idle' },
  },
});

registerHelpWindow('MidAtumPassCardRuleView', {
  folder: `${FOLDER}/passcard/rule`,
  seenFlag: new SeenInRun('midatum_rule_activtiy', EVENT),
  // Looked up at the time of the call, so the manager need not exist while this module loads.
  run: () => Entry.getManager('ActivityManager')?.getActivityByType(EVENT),
  go() {
    Entry.getController('MidAtumPassCardViewController')?.hideView();
    goToBoard();
  },
});

// The name is a prefix: the controllers are found as MidAtumPackageController and
// MidAtumPackageViewController.
registerEventPacks('MidAtumPackage', {
  event: EVENT,
  rows: ActivityType.NewYearDance,
  folder: `${FOLDER}/giftpackage/prefab`,
  slot: 'giftActivityIdTwo',
  offer: {
    when: 'fromOpening',
    after: 'pagePacksAfter',
    left: 'ActivityPackageShowTime',
    type: 4,
    mayOffer: () => !BoardController.isInChefBoard(),
  },
  report: { opened: 'threelevel_gift_open', name: 'dance', trigger: 'mid_autumn' },
});

/**
 * `MidAutumnPackageOpenTask` can open the packs this long after the player last saw them or logged in. The second and
 * third time on a day, the delay is two and three times as long.
 */
const OFFER_DELAY_SECONDS = 540;
const MAX_OFFERS_PER_DAY = 3;
const DELAY_TRIGGER = 2;

const packsWindow = () => Entry.getController('MidAtumPackageViewController');
/**
 * The day is part of the key, so each day has its own count and nothing has to be reset.
 */
const offerCountKey = () => `midatum_package_${TickManager.instance?.getCurDayMonth()}`;

registerPopup('MidAutumnPackageOpenTask', {
  view: 'MidAtumPackageViewController',
  flowAction: 'endWhenOpened',
  // Only open raises the count, so asking repeatedly uses up no offers.
  isDue() {
    const [window, count] = [packsWindow(), PrefUtils.getInt(offerCountKey())];
    // A missing controller counts as an event that can't be played.
    const mayPlay = Entry.getControllerByName('MidAutumnController', BaseActivityController)?.levelCanPlay ?? false;
    if (!window?.isShowActivityBtn() || !mayPlay || !isInMainModule() || count >= MAX_OFFERS_PER_DAY) return false;
    // With 0, 1 and 2 offers so far, the wait is 540, 1080 and 1620 seconds.
    return window.secondsSinceSeen >= OFFER_DELAY_SECONDS * (count + 1);
  },
  open() {
    // Counted before the window is shown, so the offer is used up even if there is no window to
    // show.
    PrefUtils.setInt(offerCountKey(), PrefUtils.getInt(offerCountKey()) + 1);
    packsWindow()?.showView({ triggerType: DELAY_TRIGGER });
  },
});

/**
 * Gives Entry.getController the types for these names, which the registrations above pass only as
 * strings. A name changed there must be changed here, too.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    MidAtumPassCardRuleViewController: HelpWindowController;
    MidAtumPackageController: EventPackController;
    MidAtumPackageViewController: EventPackViewController;
  }
}
