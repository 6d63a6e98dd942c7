import { EventPageController } from '#activity/kit/pages/EventPageController';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInBoard, isScreenClear } from '#activity/playerLocation';
import { startGuide } from '#common/guides';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { i18nManager } from '#framework/texts/i18nManager';
import { TipsManager } from '#framework/views/TipsManager';
import { board } from '#guide/conditions';
import { EnActivityType } from '#schema/pb';
import type { BingoController } from './BingoController';
import type { BingoView } from './BingoView';

const CONFIRMED_TODAY_KEY = 'bingo_showed_tips';
/** Empty board cells that the tutorial needs: one for the produced item, and one for the ticket that comes with it. */
const MIN_EMPTY_CELLS = 2;

/**
 * Remembers that the player has seen the help window in this event run. After that, it no longer opens automatically.
 */
export const rulesSeen = new SeenInRun('bingo_rule_activtiy', EnActivityType.ACTIVITY_TYPE_BINGO);

@viewController('BingoViewController')
export class BingoViewController extends EventPageController<BingoView> {
  protected override readonly until = () => this.rules?.hasSeenTicketTutorial() ?? false;

  protected get rules(): BingoController | undefined {
    return Entry.getController('BingoController');
  }

  /** Opens the page of the bingo shop. Players who are new to bingo can get a message instead: how to get a ticket. */
  showBingoView(): void {
    const { rules } = this;
    const hasEarned = (rules?.record?.outPutScore ?? 0) > 0 && (rules?.coins ?? 0) > (rules?.drawPrice ?? 0);
    if (rules?.isPlayable && !rules.hasSeenTicketTutorial() && !hasEarned) TipsManager.instance?.show('coin_tips');
    else this.showView();
  }

  /** Starts the tutorial about the first ticket, if it can run now. Returns true if it has started. */
  triggerCheckBingoCoinCreateGuide(): boolean {
    const view = board();
    const hasRoom = (view?.gameBoard.validGridCount ?? 0) >= MIN_EMPTY_CELLS;
    const isDue = hasRoom && view?.guides.anyNormalGridWithProduceItem() !== undefined && this.rules?.isPlayable;
    return isDue === true && isInBoard() && isScreenClear() && startGuide('checkBingoCoinCreateGuide');
  }

  showRulesOnce(): void {
    if (this.rules?.isPlayable && !rulesSeen.isSeen) Entry.getController('BingoRuleViewController')?.showView();
  }

  /** Asks the player before ten cards are scratched, but only once a day. */
  confirmMany(draw: () => void): void {
    if (PrefUtils.getBool(CONFIRMED_TODAY_KEY)) {
      draw();
      return;
    }
    const question = {
      tip: 'UI_IS_COUNT_EXT',
      title: i18nManager.getLabel('UI_TITLE_COUNT_EXT'),
      isShowRedBtn: true,
      redBtnText: 'UI_sell_cancel',
      greenBtnText: 'UI_certain',
      greenBtnCall: draw,
      closeCall: () => {},
    };
    Entry.getController('CommonViewController')?.showView(question, (prompt) =>
      PrefUtils.setBool(CONFIRMED_TODAY_KEY, prompt.getView()?.isActive() ?? false),
    );
  }

  resetConfirmation(): void {
    PrefUtils.setBool(CONFIRMED_TODAY_KEY, false);
  }
}
