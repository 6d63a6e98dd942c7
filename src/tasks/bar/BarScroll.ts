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
const TRAVEL = 0.3;
/** So long the player looks at what was shown to him, before the guests come back. */
const LOOK = 4;
const MARGIN = 12;
/** So much of what stands before the guests stays in sight: there is more. */
const PEEP = 56;
/** Whoever gives these orders is gone in minutes. */
const SHORT: readonly TaskType[] = [...TIMED_KINDS, TaskType.PetLimitTask];

/**
 * Where the strip stands while no finger moves it: guests are in sight, however many entrances stand before them. The
 * order bar owns it.
 */
export class BarScroll {
  private returning = 0;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
    private readonly scrollView: () => ScrollView | undefined,
  ) {}

  start(): void {
    // Whoever looks around by himself stays where he is.
    this.scrollView()?.node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      if (view.isTouched) this.bar.timerManager?.cancel(this.returning);
    });
  }

  /** To the guests: a whole one; whoever has little time first, then who can be served. */
  async toCustomers(): Promise<void> {
    // A guide may point at what stands there.
    if (guideManager()?.isExecuteForceGuide()) {
      this.comeBack();
      return;
    }
    const scrollView = this.free;
    const orders = this.cells.inOrder.map(placeOf);
    await scrollView?.scrollTo({ x: offsetOfCustomers(orders, scrollView.view?.width ?? 0) }, TRAVEL);
  }

  /** To the buttons at the left end, for a while. */
  async toLeft(): Promise<void> {
    await this.scrollView()?.scrollTo({ x: 0 }, TRAVEL);
    this.comeBack();
  }

  /** As little as shows that cell, for a while: something flies to it. */
  async toCell({ boundNode: { x, width } }: ChildView): Promise<void> {
    const scrollView = this.free;
    if (!scrollView) return;
    const [least, most] = [x + width / 2 + MARGIN - (scrollView.view?.width ?? 0), x - width / 2 - MARGIN];
    const to = Math.min(Math.max(scrollView.offset.x, least), most);
    if (to !== scrollView.offset.x) await scrollView.scrollTo({ x: to }, TRAVEL);
    this.comeBack();
  }

  private get free(): ScrollView | undefined {
    const scrollView = this.bar.isValid() ? this.scrollView() : undefined;
    return scrollView?.isTouched ? undefined : scrollView;
  }

  /** Whoever reads a window has not looked yet. */
  private comeBack(): void {
    this.bar.timerManager?.cancel(this.returning);
    this.returning = this.bar.delayCall(LOOK, () => {
      if (Entry.getManager(ViewManager)?.showingMaskCount) this.comeBack();
      else void this.toCustomers();
    });
  }
}

interface Place {
  readonly left: number;
  readonly right: number;
  readonly isReady: boolean;
  /** It is there for minutes. */
  readonly isShort: boolean;
  /** Orders of some events have nobody who gives them. */
  readonly isGuest: boolean;
}

const placeOf = (cell: BaseTaskBottom): Place => ({
  left: cell.restX - cell.width / 2,
  right: cell.restX + cell.width / 2,
  isReady: cell.isReady,
  isShort: cell.task !== undefined && SHORT.includes(cell.task.taskType),
  isGuest: cell instanceof TaskBottom,
});

/** The strip's offset that shows a whole guest in a window of that width. */
export function offsetOfCustomers(orders: readonly Place[], window: number): number {
  const ready = orders.find(({ isReady }) => isReady);
  const guests = orders.filter(({ isGuest }) => isGuest);
  const guest = guests.find(({ isShort }) => isShort) ?? guests.find(({ isReady }) => isReady) ?? guests[0] ?? ready;
  if (!guest || guest.right + MARGIN <= window) return 0;
  const fitsBeside = ready && ready.left < guest.left && guest.right + MARGIN - ready.left + PEEP <= window;
  return Math.max(0, (fitsBeside ? ready : guest).left - PEEP);
}
