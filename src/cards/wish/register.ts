/*
 * On import, ties the help window to its prefab folder and to a stored flag.
 */
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { PrefUtils } from '#framework/host/PrefUtils';

/* Registers the help window of the wish page. */

const UNSEEN_KEY = 'card_divination_first_open';

registerHelpWindow('CardDivinationRuleView', {
  folder: 'remote/-card/divination/rule',
  seenFlag: {
    get isSeen() {
      // The stored value means "not seen yet", so it is negated. Without an entry, the window
      // counts as unseen.
      return !PrefUtils.getBool(UNSEEN_KEY, true);
    },
    mark: () => PrefUtils.setBool(UNSEEN_KEY, false),
  },
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    CardDivinationRuleViewController: HelpWindowController;
  }
}
