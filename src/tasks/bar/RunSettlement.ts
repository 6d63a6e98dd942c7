import { isMoving } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { Entry } from '#framework/Entry';
import { ViewManager } from '#framework/views/ViewManager';
import type { Bar } from './Bar';
import type { SideCells } from './SideCells';
import { timedEventOf, timedOrdersOf } from './timedOrders';

/** Shows the result of a round of timed orders after the round has ended. Owned by `TaskView`. */
export class RunSettlement {
  constructor(
    private readonly bar: Bar,
    private readonly side: SideCells,
  ) {}

  /**
   * Shows the result if a round has ended. Does nothing while a window is open, unless `force` is true. The bar calls
   * this again when a window has closed.
   */
  check(force = false): void {
    const { boardType } = this.bar;
    const orders = timedOrdersOf(boardType);
    const event = timedEventOf(boardType);
    if (!orders || !event?.isActivityOnline || !event.needSettle()) return;
    if ((!force && isWindowOpen()) || !BoardController.inBoard() || !this.bar.isValid()) return;
    if (isMoving()) {
      this.bar.delayCall(1, () => this.check(force));
      return;
    }
    event.settle(() => {
      void this.side.refresh().then(() => {
        this.side.entranceMap.get(orders.waitCell)?.tryStartPrepareCountdown?.();
        this.side.entranceMap.get(orders.entrance)?.tryAutoShowPassCard?.();
      });
    });
  }
}

function isWindowOpen(): boolean {
  const views = Entry.getManager(ViewManager);
  return Boolean(views && (views.showingMaskCount > 0 || views.hadViewOpening));
}
