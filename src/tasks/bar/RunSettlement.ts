import { isMoving } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { Entry } from '#framework/Entry';
import { ViewManager } from '#framework/views/ViewManager';
import type { Bar } from './Bar';
import type { SideCells } from './SideCells';
import { timedEventOf, timedOrdersOf } from './timedOrders';

/** Shows what a run of timed orders has brought, once it is over. The order bar owns it. */
export class RunSettlement {
  constructor(
    private readonly bar: Bar,
    private readonly side: SideCells,
  ) {}

  /** Waits for popups to go, unless forced: the bar asks again whenever a view has closed. */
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
