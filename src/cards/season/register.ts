/*
 * Adds the season's pass and its rules window to the game as a side effect of being imported. Both
 * registrations share the flag passRulesSeen, so the pass knows when the rules have been seen.
 */
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { RedDotType } from '#common/redDots/RedDotType';
import { registerPass } from '#pass/registerPass';
import { passRulesSeen } from './passRulesSeen';
import { SeasonPassView } from './SeasonPassView';

/* Registers the season's pass and its help window. */

registerPass('CardBattlepass', {
  folder: 'remote/-passcard/cardbattlepass/prefab',
  screen: SeasonPassView,
  redDot: RedDotType.CardBattlePass,
  helpWindow: 'CardRuleViewController',
  rulesSeen: passRulesSeen,
});

registerHelpWindow('CardRuleView', { folder: 'remote/-card/ruleview', seenFlag: passRulesSeen });

/**
 * Gives lookups of this controller by name their type.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    CardRuleViewController: HelpWindowController;
  }
}
