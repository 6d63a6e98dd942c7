import type { ScrollView } from '#engine/components/ScrollView';
import { ScrollEvent } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { DOUBLE_TAP_SECONDS } from '#framework/views/RecentChange';
import type { BaseTask } from '../orders/BaseTask';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';

/**
 * When an order becomes ready, its cell can move. For this many seconds, a tap at the old position of its button still
 * hands in the order.
 */
const READY_ORDER_SECONDS = 0.7;

/** Position of an order's button before the cells moved. */
interface ButtonPosition {
  readonly order: BaseTask;
  readonly rect: Rect;
  readonly time: number;
  readonly wasVisible: boolean;
}

/**
 * For a short time after the cells have moved, a tap still hands in the order whose button was there before. Owned by
 * `TaskView`.
 */
export class RecentLayout {
  /** Recent positions. The first one that matches a touch counts. */
  private positions: readonly ButtonPosition[] = [];
  private redirectedTouch: { readonly touch: Touch; readonly position: ButtonPosition } | undefined;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  watchScroll({ node }: ScrollView): void {
    node.on(ScrollEvent.Began, this.saveLayout, this);
    node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      // When the player scrolls, the cells move with the finger, and older positions no longer count.
      if (view.isScrolledByHand) this.positions = [];
    });
    // Also listens in the capture phase, to receive the touch before the button that is now under the finger.
    for (const capture of [true, false]) {
      node.on(TouchEvent.Start, (touch: Touch) => this.onTouchStart(touch, node), this, capture);
    }
    node.on(TouchEvent.End, this.onTouchEnd, this);
  }

  /** Saves the positions of the buttons. Called before the cells move. */
  saveLayout(): void {
    const { time } = engine;
    const newPositions = this.cells.inOrder.flatMap((cell): ButtonPosition[] => {
      const { task: order, completeBtn } = cell;
      const button = completeBtn?.button;
      if (!order || !button) return [];
      // Ignores moving cells, because the player cannot aim at them.
      if (cell.boundNode.x !== cell.restX) return [];
      return [{ order, rect: button.worldBounds, time, wasVisible: button.activeInHierarchy }];
    });
    this.positions = [...this.positions.filter(isFresh), ...newPositions];
  }

  private onTouchStart(touch: Touch, node: Node): void {
    const isMeant = ({ order, rect, wasVisible }: ButtonPosition) =>
      rect.contains(touch.location) && (wasVisible || this.bar.cellOf(order)?.isReady);
    const position = this.positions.filter(isFresh).find(isMeant);
    // Does nothing if the touch already hits the button of this order. Takes over the touch even if the order is gone,
    // so that the tap does not hand in another order.
    if (!position || this.bar.cellOf(position.order)?.completeBtn?.button === touch.target) return;
    this.redirectedTouch = { touch, position };
    engine.touches.takeOver(touch, node);
  }

  private onTouchEnd(touch: Touch): void {
    const { redirectedTouch } = this;
    if (redirectedTouch?.touch !== touch) return;
    this.redirectedTouch = undefined;
    const { position } = redirectedTouch;
    if (!touch.isStill || !this.bar.completeTask(position.order)) return;
    // Keeps the position for the second tap of a double tap.
    this.positions = [{ ...position, time: engine.time, wasVisible: true }, ...this.positions];
  }
}

const isFresh = ({ time, wasVisible }: ButtonPosition): boolean =>
  engine.time - time < (wasVisible ? DOUBLE_TAP_SECONDS : READY_ORDER_SECONDS);
