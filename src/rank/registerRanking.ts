/*
 * Builds the classes of one ranking family and registers them under names made from the family,
 * such as `MainRankView` for `Main`. The controllers get their family through a field of an
 * anonymous subclass, so the base classes stay shared. The help window and the entrance hold no
 * controller; they reach the list controller by name through `rules` when they are used.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { passes } from '#pass/passes';
import { BaseRankView } from './BaseRankView';
import { BaseRankViewController } from './BaseRankViewController';
import { BaseSltGroupView } from './BaseSltGroupView';
import { BaseSltGroupViewController } from './BaseSltGroupViewController';
import type { RankLook } from './RankLook';
import { type Ranking, type RankingSettings, rankings } from './rankings';

/** Registers an event's ranking: lists, choice of a group, help window, and the entrance if it has one. */
export function registerRanking(family: Ranking, look: RankLook): void {
  const { folder, pass }: RankingSettings = rankings[family];
  const { screen: Screen = BaseRankView, entrance, until = 'endOfPlay' } = look;
  const controllerName = `${family}RankViewController`;
  // The lookup runs when a callback needs the controller, not while the classes are still being
  // registered.
  const rules = () => Entry.getControllerByName(controllerName, BaseRankViewController);
  viewController(controllerName)(
    class extends BaseRankViewController {
      readonly family = family;
      readonly look = look;
    },
  );
  registerClass(`${family}RankView`)(class extends Screen {});
  viewController(`${family}SltGroupViewController`)(
    class extends BaseSltGroupViewController {
      readonly family = family;
    },
  );
  registerClass(`${family}SltGroupView`)(class extends BaseSltGroupView {});
  registerHelpWindow(`${family}RankRuleView`, {
    folder,
    canGo: look.canGo ?? (() => true),
    seenFlag: new SeenInRun(look.rulesSeenKey, passes[pass].event),
    go() {
      // Kept in a variable before anything is hidden, because the page is needed twice afterwards.
      const passPage = rules()?.pass;
      rules()?.hideView();
      passPage?.hideView();
      // The ranking's own `openPlayPage` wins, then that of the pass page, then the board. Just
      // the first one found is called.
      (look.openPlayPage ?? passPage?.look?.openPlayPage ?? (() => goToBoard('here')))();
    },
  });
  if (entrance === undefined) return;
  registerEntrance(entrance, {
    // Without a controller or a pass the answer is false.
    canShow: () => rules()?.pass?.canVisit(until) ?? false,
    onClick: () => rules()?.showView(),
  });
}
