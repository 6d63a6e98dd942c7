/*
 * Lets the player pay diamonds to keep an order whose time is over. The view takes the order and
 * both callbacks from its controller, so they must be set before it opens. Paying checks the order
 * and the season, takes the diamonds and then calls `onDealBtnClick`. Declining closes the window
 * and calls `onCancelBtnClick`.
 */
import { TaskState } from '#data/enums/TaskState';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CardTaskKeepViewController } from './CardTaskKeepViewController';

/**
 * Offers more time for an order that gives season cards, for diamonds. If the player declines, the order is removed.
 */
@registerClass('CardTaskKeepView')
export class CardTaskKeepView extends BaseView<'remote/-card/taskkeep/card_task_keep_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('ensure_btn', () => this.payForTime());
    this.addClickEventListenerByName('cancel_btn', () => {
      // Reads the order and the callback first, so that the call after `hideView` does not depend
      // on what closing changes in the controller.
      const { dealTask, onCancelBtnClick } = this.rules;
      this.rules.hideView();
      if (dealTask) onCancelBtnClick?.(dealTask);
    });
  }

  override onOpen(): void {
    const { keepConsume = 0, keepTime = 0 } = this.rules.dealTask ?? {};
    // `keepTime` is in seconds and is rounded down to whole minutes, so 150 seconds are shown as
    // 2.
    const minutes = Math.floor(keepTime / 60);
    this.setText('consume_count', keepConsume);
    this.getComponentWithName('content', i18nLabel)?.setParams(keepConsume, minutes);
  }

  private get rules(): CardTaskKeepViewController {
    return this.viewController as CardTaskKeepViewController;
  }

  private payForTime(): void {
    const { dealTask: order, onDealBtnClick } = this.rules;
    const isRunning = Entry.getController('CardController')?.cardActivityValid ?? false;
    if (!order || order.taskState !== TaskState.DoTasking || !isRunning) {
      // Takes no diamonds if the season has ended or the order was removed since the window opened.
      this.rules.hideView();
      TipsManager.instance?.show('tip_match_end');
      return;
    }
    const { keepConsume } = order;
    const diamonds = PlayerManager.instance?.userResData;
    // A price of 0 skips the payment. If the diamonds can't be taken, the window stays open and
    // the order keeps its state.
    if (keepConsume > 0 && !diamonds?.minusResource(ResourceType.Diamond, keepConsume)) {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    onDealBtnClick?.(order);
    this.rules.hideView();
  }
}
