/*
 * Loading this module registers a pass, the pass's rule page and a set of event packs; it exports
 * nothing, so it works only through these side effects. The registrations refer to each other by
 * name and share one event type and one asset folder. The declaration at the end adds types only,
 * so that lookups by controller name are typed.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/goToBoard';
import { type RulePageController, registerRulePage } from '#activity/kit/rulePage';
import { SeenInRun } from '#activity/kit/SeenInRun';
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import { registerPass } from '#pass/registerPass';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from '#store/eventPacks/EventPackController';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';

/*
 * The elder twin of the mini board's event: a pass and packs. Nothing earns a point for it, so the calendar leaves it
 * out, and nothing is for sale: its goods come with the event that feeds it.
 */

const EVENT = EnActivityType.ACTIVITY_TYPE_MIDATUM;
/**
 * Spelled differently from the names registered here. `MidAtumEntrance` loads its prefab from the
 * same folder.
 */
const FOLDER = 'remote/-activity/-midautumn';

// `rules` names the controller of the page registered below: the page's name followed by
// `Controller`.
registerPass('MidAtumPassCard', {
  folder: `${FOLDER}/passcard/main/prefab`,
  redDot: RedDotType.MidAtumPasscard,
  rules: 'MidAtumPassCardRuleViewController',
  ranking: 'MidAtumRankViewController',
  reminder: {
    popup: 'MidAtumPassCardRemindViewTask',
    key: 'com.game.remind.midatum',
    figure: { file: 'phbjl', animation: 'idle' },
  },
});

registerRulePage('MidAtumPassCardRuleView', {
  folder: `${FOLDER}/passcard/rule`,
  seen: new SeenInRun('midatum_rule_activtiy', EVENT),
  // A function, so the activity is looked up when it is needed and not while this module loads.
  run: () => Entry.getManager('ActivityManager')?.getActivityByType(EVENT),
  go() {
    // Hides the pass before the board is opened.
    Entry.getController('MidAtumPassCardViewController')?.hideView();
    goToBoard();
  },
});

// `event` and `rows` use different enums: the rows are filed under `NewYearDance`, not under a
// type named after this event.
registerEventPacks('MidAtumPackage', {
  event: EVENT,
  rows: ActivityType.NewYearDance,
  folder: `${FOLDER}/giftpackage/prefab`,
  slot: 'giftActivityIdTwo',
  offer: { when: 'fromOpening', after: ['30081', 10], left: 'ActivityPackageShowTime', type: 4 },
  report: { opened: 'threelevel_gift_open', name: 'dance', trigger: 'mid_autumn' },
});

declare module '#framework/Controllers' {
  interface Controllers {
    MidAtumPassCardRuleViewController: RulePageController;
    MidAtumPackageController: EventPackController;
    MidAtumPackageViewController: EventPackViewController;
  }
}
