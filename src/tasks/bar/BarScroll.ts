import { guideManager } from '#common/guides';
import { TaskType } from '#data/enums/TaskType';
import { ScrollEvent, type ScrollView } from '#engine/components/ScrollView';
import { Entry } from '#framework/Entry';
import type { ChildView } from '#framework/views/ChildView';
import { ViewManager } from '#framework/views/ViewManager';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { TaskBottom } from '../cells/TaskBottom';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';
import { TIMED_KINDS } from './timedOrders';

const SCROLL_SECONDS = 0.3;
/** Seconds until the bar scrolls back to the customers after it has shown another cell. */
const RETURN_DELAY_SECONDS = 4;
const MARGIN = 12;
/** Width that stays visible to the left of the customers, so that the player notices the cells there. */
const VISIBLE_WIDTH_BEFORE_CUSTOMERS = 56;
const SHORT_LIVED_KINDS: readonly TaskType[] = [...TIMED_KINDS, TaskType.PetLimitTask];

/**
 * Scrolls the order bar so that a customer is visible, even if many entrances are before the orders. Owned by
 * `TaskView`.
 */
export class BarScroll {
  private returnTimer = 0;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
    private readonly scrollView: () => ScrollView | undefined,
  ) {}

  start(): void {
    // If the player scrolls the bar, cancels the scheduled return to the customers.
    this.scrollView()?.node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      if (view.isTouched) this.bar.timerManager?.cancel(this.returnTimer);
    });
  }

  /**
   * Scrolls until one customer is completely visible: preferably one with a short time limit, otherwise one whose order
   * can be handed in, otherwise the leftmost customer.
   */
  async scrollToCustomers(): Promise<void> {
    // Delayed during a forced tutorial, because the tutorial can point at one of the cells.
    if (guideManager()?.isExecuteForceGuide()) {
      this.scheduleReturn();
      return;
    }
    const scrollView = this.untouchedScrollView;
    const orders = this.cells.inOrder.map(extentOf);
    await scrollView?.scrollTo({ x: offsetOfCustomers(orders, scrollView.view?.width ?? 0) }, SCROLL_SECONDS);
  }

  /** Shows the left end of the bar for a few seconds. */
  async scrollToLeft(): Promise<void> {
    await this.scrollView()?.scrollTo({ x: 0 }, SCROLL_SECONDS);
    this.scheduleReturn();
  }

  /** Scrolls just far enough to show the cell. A few seconds later, scrolls back to the customers. */
  async scrollToCell({ boundNode: { x, width } }: ChildView): Promise<void> {
    const scrollView = this.untouchedScrollView;
    if (!scrollView) return;
    const [minOffset, maxOffset] = [x + width / 2 + MARGIN - (scrollView.view?.width ?? 0), x - width / 2 - MARGIN];
    const to = Math.min(Math.max(scrollView.offset.x, minOffset), maxOffset);
    if (to !== scrollView.offset.x) await scrollView.scrollTo({ x: to }, SCROLL_SECONDS);
    this.scheduleReturn();
  }

  private get untouchedScrollView(): ScrollView | undefined {
    const scrollView = this.bar.isValid() ? this.scrollView() : undefined;
    return scrollView?.isTouched ? undefined : scrollView;
  }

  /** Scrolls back to the customers after a few seconds. If a window is open at that moment, waits again. */
  private scheduleReturn(): void {
    this.bar.timerManager?.cancel(this.returnTimer);
    this.returnTimer = this.bar.delayCall(RETURN_DELAY_SECONDS, () => {
      if (Entry.getManager(ViewManager)?.showingMaskCount) this.scheduleReturn();
      else void this.scrollToCustomers();
    });
  }
}

interface CellExtent {
  readonly left: number;
  readonly right: number;
  readonly isReady: boolean;
  /** True for timed orders and others with a short time limit. */
  readonly isShortLived: boolean;
  /** True if the cell shows a customer. Orders of the rose pass have none. */
  readonly hasCustomer: boolean;
}

const extentOf = (cell: BaseTaskBottom): CellExtent => ({
  left: cell.restX - cell.width / 2,
  right: cell.restX + cell.width / 2,
  isReady: cell.isReady,
  isShortLived: cell.task !== undefined && SHORT_LIVED_KINDS.includes(cell.task.taskType),
  hasCustomer: cell instanceof TaskBottom,
});

/** Returns the scroll offset at which a whole customer is visible in a bar of this width. */
export function offsetOfCustomers(orders: readonly CellExtent[], windowWidth: number): number {
  const readyOrder = orders.find(({ isReady }) => isReady);
  const withCustomer = orders.filter(({ hasCustomer }) => hasCustomer);
  const target =
    withCustomer.find(({ isShortLived }) => isShortLived) ??
    withCustomer.find(({ isReady }) => isReady) ??
    withCustomer[0] ??
    readyOrder;
  if (!target || target.right + MARGIN <= windowWidth) return 0;
  const bothFit =
    readyOrder &&
    readyOrder.left < target.left &&
    target.right + MARGIN - readyOrder.left + VISIBLE_WIDTH_BEFORE_CUSTOMERS <= windowWidth;
  return Math.max(0, (bothFit ? readyOrder : target).left - VISIBLE_WIDTH_BEFORE_CUSTOMERS);
}
