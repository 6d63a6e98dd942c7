/*
 * Walks through the rows of `rankings` and registers the classes, rule page and prize popup of
 * each family, plus an entrance where the row names one. The classes are found again by name, so
 * the templates used to register and to look up must agree. Callbacks fetch their controller at
 * the moment they run, which lets registration finish before a controller is needed.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { goToBoard } from '#activity/kit/goToBoard';
import { registerRulePage } from '#activity/kit/rulePage';
import { SeenInRun } from '#activity/kit/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseRankAwardView } from './BaseRankAwardView';
import { BaseRankAwardViewController } from './BaseRankAwardViewController';
import { BaseRankView } from './BaseRankView';
import { BaseRankViewController } from './BaseRankViewController';
import { BaseSltGroupView } from './BaseSltGroupView';
import { BaseSltGroupViewController } from './BaseSltGroupViewController';
import { type Ranking, type RankingSettings, rankings } from './rankings';

/** Brings the ranking of every row of rankings.ts into the game: its lists, groups, prizes and rules. */
export function registerRankings(): void {
  // `Object.keys` is typed as `string[]`, hence the cast. It holds as long as `rankings` has no
  // keys outside `Ranking`.
  for (const family of Object.keys(rankings)) registerRanking(family as Ranking);
}

function registerRanking(family: Ranking): void {
  const ranking: RankingSettings = rankings[family];
  const lists = `${family}RankViewController`;
  const rules = () => Entry.getControllerByName(lists, BaseRankViewController);
  registerClass(lists)(
    class extends BaseRankViewController {
      readonly family = family;
    },
  );
  registerClass(`${family}RankView`)(class extends BaseRankView {});
  registerClass(`${family}SltGroupViewController`)(
    class extends BaseSltGroupViewController {
      readonly family = family;
    },
  );
  registerClass(`${family}SltGroupView`)(class extends BaseSltGroupView {});
  registerRulePage(`${family}RankRuleView`, {
    folder: ranking.folder,
    seen: new SeenInRun(ranking.rulesSeen, ranking.event),
    go: () => {
      rules()?.hideView();
      rules()?.pass?.hideView();
      goToBoard();
    },
  });
  // Must stay above the early return below, or families without an entrance would lose their prize
  // popup.
  handOverPrizes(family, ranking);
  const { entrance, until = 'endOfPlay' } = ranking;
  if (entrance === undefined) return;
  registerEntrance(entrance, {
    // `until` falls back to `endOfPlay` if the row leaves it out. A missing controller or pass
    // gives false.
    canShow: () => rules()?.pass?.canVisit(until) ?? false,
    onClick: () => rules()?.showView(),
  });
}

function handOverPrizes(family: Ranking, { awards }: RankingSettings): void {
  const name = `${family}RankAwardViewController`;
  const prizes = () => Entry.getControllerByName(name, BaseRankAwardViewController);
  registerClass(name)(
    class extends BaseRankAwardViewController {
      readonly family = family;
    },
  );
  registerClass(`${family}RankAwardView`)(class extends BaseRankAwardView {});
  registerPopup(awards.popup, {
    // A missing controller means that no prize is due, so the popup does not depend on the
    // controller being there.
    isDue: () => prizes()?.canShowView ?? false,
    run: async () => {
      // Waits until `showRankAwards` has settled before reporting true. If it rejects, `run`
      // rejects too; if there is no controller, there is nothing to wait for and the result is
      // still true.
      await prizes()?.showRankAwards();
      return true;
    },
  });
}
