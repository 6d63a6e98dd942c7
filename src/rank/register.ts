/*
 * Importing this module is enough to register the family `Main`, because the call to
 * `registerRanking` runs at load time. The mapped types then derive controller names from
 * `Ranking` and merge them into the `Controllers` interface. They exist for the compiler alone and
 * add nothing at run time.
 */
import type { HelpWindowController } from '#activity/kit/pages/helpWindow';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { EnRankType as List } from '#schema/pb';
import type { BaseRankViewController } from './BaseRankViewController';
import type { BaseSltGroupViewController } from './BaseSltGroupViewController';
import type { Ranking } from './rankings';
import { registerRanking } from './registerRanking';

/* Registers the ranking of the garden pass, which has no event folder. */

registerRanking('Main', {
  rulesSeenKey: 'Main_first_open',
  scrollEvent: EventName.MAIN_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP],
  yesterdayOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  entrance: ClientActivityType.ROSE_PASS_RANK,
  opening: { report: 'bp_rank_open' },
});

/**
 * For `Main` the key becomes `MainRankViewController`, the string that `registerRanking` builds at
 * run time. The compiler does not compare the two templates, so change them together.
 */
type Lists = { readonly [Family in Ranking as `${Family}RankViewController`]: BaseRankViewController };
type Groups = { readonly [Family in Ranking as `${Family}SltGroupViewController`]: BaseSltGroupViewController };
type Rules = { readonly [Family in Ranking as `${Family}RankRuleViewController`]: HelpWindowController };

declare module '#framework/classes/Controllers' {
  interface Controllers extends Lists, Groups, Rules {}
}
