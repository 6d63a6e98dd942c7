import { isMasked, isOnTab } from '#activity/popups/where';
import { TabStage } from '#common/tabs/TabStage';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { orderBarOpened } from '#tasks/orderMoments';
import { TaskEvent } from '#tasks/TaskInterface';
import type { CardTaskKeepView } from './CardTaskKeepView';
import type { MatchCardTask } from './MatchCardTask';

/** Asks whether an order of the season that has run out shall stay for diamonds. */
@viewController('CardTaskKeepViewController')
export class CardTaskKeepViewController extends BaseViewController<CardTaskKeepView> {
  dealTask: MatchCardTask | undefined;
  /** More time was paid. */
  onDealBtnClick: ((order: MatchCardTask) => void) | undefined;
  onCancelBtnClick: ((order: MatchCardTask) => void) | undefined;
  /** A tap beside the window means "not now": he is asked again when he next comes to the board. */
  hasAsked = false;

  override onInit(): void {
    orderBarOpened.attach('CardTaskKeepViewController', () => {
      this.hasAsked = false;
    });
  }

  setDealTask(order: MatchCardTask): void {
    this.dealTask = order;
  }

  canShow(): boolean {
    return (
      !this.hasAsked &&
      !isMasked() &&
      isOnTab(TabStage.Board) &&
      (Entry.getController('CardController')?.cardActivityValid ?? false) &&
      (Entry.getManager('TaskManager')?.needAskKeepTask() ?? false)
    );
  }

  eventCheckMatchCardTaskTimeout(): void {
    Entry.getManager(EventManager)?.dispatchEvent(TaskEvent.CheckMatchCardTaskKeep);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardTaskKeepViewController: CardTaskKeepViewController;
  }
}
