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

/** Seconds until the hand comes from the board, where it has filled an order. */
const READY_ORDER_SECONDS = 0.7;

/** Where an order's button was, or would have been, when the cards began to move. */
interface ButtonPosition {
  readonly order: BaseTask;
  readonly rect: Rect;
  readonly time: number;
  readonly wasVisible: boolean;
}

/**
 * Whatever has become ready slides to the front at once, and other cards make room. For half a second a finger still means
 * the button that it saw there, and a little longer the order that was filled there. The order bar owns it.
 */
export class RecentLayout {
  /** The oldest first. */
  private positions: readonly ButtonPosition[] = [];
  private redirectedTouch: { readonly touch: Touch; readonly place: ButtonPosition } | undefined;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  watchScroll({ node }: ScrollView): void {
    node.on(ScrollEvent.Began, this.saveLayout, this);
    node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      // What the player moves by himself he sees where it is.
      if (view.isScrolledByHand) this.positions = [];
    });
    // The capture phase comes before the buttons that are there now.
    for (const capture of [true, false]) {
      node.on(TouchEvent.Start, (touch: Touch) => this.onTouchStart(touch, node), this, capture);
    }
    node.on(TouchEvent.End, this.onTouchEnd, this);
  }

  /** Cards are about to move. */
  saveLayout(): void {
    const { time } = engine;
    const places = this.cells.inOrder.flatMap((cell): ButtonPosition[] => {
      const { task: order, completeBtn } = cell;
      const button = completeBtn?.button;
      if (!order || !button) return [];
      // Nobody aims at what slides.
      if (cell.boundNode.x !== cell.restX) return [];
      return [{ order, rect: button.worldBounds, time, wasVisible: button.activeInHierarchy }];
    });
    this.positions = [...this.positions.filter(isFresh), ...places];
  }

  private onTouchStart(touch: Touch, node: Node): void {
    const isMeant = ({ order, rect, wasVisible }: ButtonPosition) =>
      rect.contains(touch.location) && (wasVisible || this.bar.cellOf(order)?.isReady);
    const place = this.positions.filter(isFresh).find(isMeant);
    // One that has been pressed or has gone meanwhile is meant all the same, and does nothing.
    if (!place || this.bar.cellOf(place.order)?.completeBtn?.button === touch.target) return;
    this.redirectedTouch = { touch, place };
    engine.touches.takeOver(touch, node);
  }

  private onTouchEnd(touch: Touch): void {
    const { redirectedTouch } = this;
    if (redirectedTouch?.touch !== touch) return;
    this.redirectedTouch = undefined;
    const { place } = redirectedTouch;
    if (!touch.isStill || !this.bar.completeTask(place.order)) return;
    // The second half of a double tap may come.
    this.positions = [{ ...place, time: engine.time, wasVisible: true }, ...this.positions];
  }
}

const isFresh = ({ time, wasVisible }: ButtonPosition): boolean =>
  engine.time - time < (wasVisible ? DOUBLE_TAP_SECONDS : READY_ORDER_SECONDS);
