import type { ScrollView } from '#engine/components/ScrollView';
import { ScrollEvent } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { IMPATIENCE } from '#framework/views/Settling';
import type { BaseTask } from '../orders/BaseTask';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';

interface Sight {
  readonly time: number;
  readonly buttons: ReadonlyMap<BaseTask, Rect>;
}

/**
 * Whatever has become ready slides to the front at once, and other cards make room. For half a second a finger still means
 * the button that it saw there. The order bar owns it.
 */
export class LastSight {
  /** The oldest first. */
  private sights: readonly Sight[] = [];
  private meant: { readonly touch: Touch; readonly order: BaseTask } | undefined;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  follow({ node }: ScrollView): void {
    node.on(ScrollEvent.Began, this.keep, this);
    node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      // What the player moves by himself he sees where it is.
      if (view.isScrolledByHand) this.sights = [];
    });
    // The capture phase comes before the buttons that are there now.
    for (const capture of [true, false]) {
      node.on(TouchEvent.Start, (touch: Touch) => this.land(touch, node), this, capture);
    }
    node.on(TouchEvent.End, this.lift, this);
  }

  /** Cards are about to move. */
  keep(): void {
    const buttons = new Map<BaseTask, Rect>();
    for (const { task, completeBtn } of this.cells.inOrder) {
      const button = completeBtn?.button;
      if (task && button?.activeInHierarchy) buttons.set(task, button.worldBounds);
    }
    this.sights = [...this.recent, { time: engine.time, buttons }];
  }

  private get recent(): readonly Sight[] {
    return this.sights.filter(({ time }) => engine.time - time < IMPATIENCE);
  }

  private land(touch: Touch, node: Node): void {
    const [order] = [...(this.recent[0]?.buttons ?? [])].find(([, place]) => place.contains(touch.location)) ?? [];
    // One that has been pressed or has gone meanwhile is meant all the same, and does nothing.
    if (!order || this.bar.cellOf(order)?.completeBtn?.button?.feels(touch.location)) return;
    this.meant = { touch, order };
    engine.touches.takeOver(touch, node);
  }

  private lift(touch: Touch): void {
    const { meant } = this;
    if (meant?.touch !== touch) return;
    this.meant = undefined;
    if (touch.isStill) this.bar.completeTask(meant.order);
  }
}
