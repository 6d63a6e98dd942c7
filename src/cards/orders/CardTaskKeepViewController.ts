import { isMasked, isOnTab } from '#activity/playerLocation';
import { TabStage } from '#common/tabs/TabStage';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { orderBarOpened } from '#tasks/orderMoments';
import { TaskEvent } from '#tasks/TaskInterface';
import type { CardTaskKeepView } from './CardTaskKeepView';
import type { MatchCardTask } from './MatchCardTask';

/** Opens the prompt that offers more time when the time limit of an order that gives season cards is over. */
@viewController('CardTaskKeepViewController')
export class CardTaskKeepViewController extends BaseViewController<CardTaskKeepView> {
  dealTask: MatchCardTask | undefined;
  /** Called when the player has paid for more time. */
  onDealBtnClick: ((order: MatchCardTask) => void) | undefined;
  onCancelBtnClick: ((order: MatchCardTask) => void) | undefined;
  /**
   * While this is true, the prompt does not open again. Set when the prompt is requested. Reset when the player pays or
   * declines, and when the order bar opens. Stays true if the prompt could not open, because otherwise each update of
   * the order bar would request it again.
   */
  isBlocked = false;

  override onInit(): void {
    orderBarOpened.attach('CardTaskKeepViewController', () => {
      this.isBlocked = false;
    });
  }

  setDealTask(order: MatchCardTask): void {
    this.dealTask = order;
  }

  canShow(): boolean {
    return (
      !this.isBlocked &&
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
