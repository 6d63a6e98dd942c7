/*
 * Connects the pass controller with its view and adds the rules page when imported. The page gets
 * the same flag that CardBattlepassView checks before it shows the rules.
 */
import { type RulePageController, registerRulePage } from '#activity/kit/rulePage';
import { registerPass } from '#pass/registerPass';
import { CardBattlepassView } from './CardBattlepassView';
import { CardSeasonPass } from './CardSeasonPass';
import { passRulesSeen } from './passRulesSeen';

/* Where the season's pass takes part in the game. */

registerPass('CardBattlepass', CardSeasonPass, CardBattlepassView);

registerRulePage('CardRuleView', { folder: 'remote/-card/ruleview', seen: passRulesSeen });

/**
 * Types the lookup by name in CardBattlepassView.
 */
declare module '#framework/Controllers' {
  interface Controllers {
    CardRuleViewController: RulePageController;
  }
}
