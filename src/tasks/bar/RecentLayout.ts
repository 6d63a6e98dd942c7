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
const WAY = 0.7;

/** Where an order's button was, or would have been, when the cards began to move. */
interface Place {
  readonly order: BaseTask;
  readonly rect: Rect;
  readonly time: number;
  readonly showed: boolean;
}

/**
 * Whatever has become ready slides to the front at once, and other cards make room. For half a second a finger still means
 * the button that it saw there, and a little longer the order that was filled there. The order bar owns it.
 */
export class RecentLayout {
  /** The oldest first. */
  private places: readonly Place[] = [];
  private meant: { readonly touch: Touch; readonly place: Place } | undefined;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  watchScroll({ node }: ScrollView): void {
    node.on(ScrollEvent.Began, this.saveLayout, this);
    node.on(ScrollEvent.Scrolling, (view: ScrollView) => {
      // What the player moves by himself he sees where it is.
      if (view.isScrolledByHand) this.places = [];
    });
    // The capture phase comes before the buttons that are there now.
    for (const capture of [true, false]) {
      node.on(TouchEvent.Start, (touch: Touch) => this.land(touch, node), this, capture);
    }
    node.on(TouchEvent.End, this.lift, this);
  }

  /** Cards are about to move. */
  saveLayout(): void {
    const { time } = engine;
    const places = this.cells.inOrder.flatMap((cell): Place[] => {
      const { task: order, completeBtn } = cell;
      const button = completeBtn?.button;
      if (!order || !button) return [];
      // Nobody aims at what slides.
      if (cell.boundNode.x !== cell.restX) return [];
      return [{ order, rect: button.worldBounds, time, showed: button.activeInHierarchy }];
    });
    this.places = [...this.places.filter(isFresh), ...places];
  }

  private land(touch: Touch, node: Node): void {
    const isMeant = ({ order, rect, showed }: Place) =>
      rect.contains(touch.location) && (showed || this.bar.cellOf(order)?.isReady);
    const place = this.places.filter(isFresh).find(isMeant);
    // One that has been pressed or has gone meanwhile is meant all the same, and does nothing.
    if (!place || this.bar.cellOf(place.order)?.completeBtn?.button === touch.target) return;
    this.meant = { touch, place };
    engine.touches.takeOver(touch, node);
  }

  private lift(touch: Touch): void {
    const { meant } = this;
    if (meant?.touch !== touch) return;
    this.meant = undefined;
    const { place } = meant;
    if (!touch.isStill || !this.bar.completeTask(place.order)) return;
    // The second half of a double tap may come.
    this.places = [{ ...place, time: engine.time, showed: true }, ...this.places];
  }
}

const isFresh = ({ time, showed }: Place): boolean => engine.time - time < (showed ? DOUBLE_TAP_SECONDS : WAY);
