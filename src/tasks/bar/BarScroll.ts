import { guideManager } from '#common/guides';
import { TaskType } from '#data/TaskType';
import { ScrollEvent, type ScrollView } from '#engine/components/ScrollView';
import { Entry } from '#framework/Entry';
import type { ChildView } from '#framework/views/ChildView';
import { ViewManager } from '#framework/views/ViewManager';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { TaskBottom } from '../cells/TaskBottom';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';
import { TIMED_KINDS } from './timedOrders';

/** Seconds. */
const SCROLL_SECONDS = 0.3;
/** So long the player looks at what was shown to him, before the guests come back. */
const RETURN_DELAY_SECONDS = 4;
const MARGIN = 12;
/** So much of what stands before the guests stays in sight: there is more. */
const VISIBLE_WIDTH_BEFORE_CUSTOMERS = 56;
/** Whoever gives these orders is gone in minutes. */
const SHORT_LIVED_KINDS: readonly TaskType[] = [...TIMED_KINDS, TaskType.PetLimitTask];

/**
 * Where the strip stands while no finger moves it: guests are in sight, however many entrances stand before them. The
 * order bar owns it.
 */
export class BarScroll {
  private returnTimer = 0;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
    private readonly scrollView: () => ScrollView | undefined,
  ) {}

  start(): void {
    // Whoever looks around by himself stays where he is.
    this.scrollView()?.node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      if (view.isTouched) this.bar.timerManager?.cancel(this.returnTimer);
    });
  }

  /** To the guests: a whole one; whoever has little time first, then who can be served. */
  async scrollToCustomers(): Promise<void> {
    // A guide may point at what stands there.
    if (guideManager()?.isExecuteForceGuide()) {
      this.scheduleReturn();
      return;
    }
    const scrollView = this.untouchedScrollView;
    const orders = this.cells.inOrder.map(extentOf);
    await scrollView?.scrollTo({ x: offsetOfCustomers(orders, scrollView.view?.width ?? 0) }, SCROLL_SECONDS);
  }

  /** To the buttons at the left end, for a while. */
  async scrollToLeft(): Promise<void> {
    await this.scrollView()?.scrollTo({ x: 0 }, SCROLL_SECONDS);
    this.scheduleReturn();
  }

  /** As little as shows that cell, for a while: something flies to it. */
  async scrollToCell({ boundNode: { x, width } }: ChildView): Promise<void> {
    const scrollView = this.untouchedScrollView;
    if (!scrollView) return;
    const [least, most] = [x + width / 2 + MARGIN - (scrollView.view?.width ?? 0), x - width / 2 - MARGIN];
    const to = Math.min(Math.max(scrollView.offset.x, least), most);
    if (to !== scrollView.offset.x) await scrollView.scrollTo({ x: to }, SCROLL_SECONDS);
    this.scheduleReturn();
  }

  private get untouchedScrollView(): ScrollView | undefined {
    const scrollView = this.bar.isValid() ? this.scrollView() : undefined;
    return scrollView?.isTouched ? undefined : scrollView;
  }

  /** Whoever reads a window has not looked yet. */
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
  /** It is there for minutes. */
  readonly isShortLived: boolean;
  /** Orders of some events have nobody who gives them. */
  readonly hasCustomer: boolean;
}

const extentOf = (cell: BaseTaskBottom): CellExtent => ({
  left: cell.restX - cell.width / 2,
  right: cell.restX + cell.width / 2,
  isReady: cell.isReady,
  isShortLived: cell.task !== undefined && SHORT_LIVED_KINDS.includes(cell.task.taskType),
  hasCustomer: cell instanceof TaskBottom,
});

/** The strip's offset that shows a whole guest in a window of that width. */
export function offsetOfCustomers(orders: readonly CellExtent[], windowWidth: number): number {
  const ready = orders.find(({ isReady }) => isReady);
  const withCustomer = orders.filter(({ hasCustomer }) => hasCustomer);
  const target =
    withCustomer.find(({ isShortLived }) => isShortLived) ??
    withCustomer.find(({ isReady }) => isReady) ??
    withCustomer[0] ??
    ready;
  if (!target || target.right + MARGIN <= windowWidth) return 0;
  const fitsBeside =
    ready &&
    ready.left < target.left &&
    target.right + MARGIN - ready.left + VISIBLE_WIDTH_BEFORE_CUSTOMERS <= windowWidth;
  return Math.max(0, (fitsBeside ? ready : target).left - VISIBLE_WIDTH_BEFORE_CUSTOMERS);
}
