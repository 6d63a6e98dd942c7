/*
 * Runs the registration of the rankings on import and declares the resulting controller names to
 * the compiler. The names follow from `Ranking`, so a new family is typed without an edit here.
 */
import type { RulePageController } from '#activity/kit/rulePage';
import type { BaseRankAwardViewController } from './BaseRankAwardViewController';
import type { BaseRankViewController } from './BaseRankViewController';
import type { BaseSltGroupViewController } from './BaseSltGroupViewController';
import type { Ranking } from './rankings';
import { registerRankings } from './registerRankings';

registerRankings();

type Lists = { readonly [Family in Ranking as `${Family}RankViewController`]: BaseRankViewController };
type Groups = { readonly [Family in Ranking as `${Family}SltGroupViewController`]: BaseSltGroupViewController };
type Awards = { readonly [Family in Ranking as `${Family}RankAwardViewController`]: BaseRankAwardViewController };
type Rules = { readonly [Family in Ranking as `${Family}RankRuleViewController`]: RulePageController };

declare module '#framework/Controllers' {
  // The four suffixes keep the keys apart: `RankViewController` and `RankRuleViewController` never
  // give the same name for one family.
  interface Controllers extends Lists, Groups, Awards, Rules {}
}
