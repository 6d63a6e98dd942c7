/*
 * Moves item views across the board in the layer's own node. A drag starts in `onDragItemStart()`,
 * follows the pointer through `onDragItemMove()`, and ends in one of three ways: a glide to a
 * cell, a shrink to a point, or a cancel. Drags and puts are recorded in two sets while they run,
 * and `isBoardGridItemAnimating()` reads both sets, so that a cell does not get a second animation
 * of these kinds. The other flights keep no record.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { distance, type Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween, tweens } from '#engine/Tween';
import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { nextFramePromise } from '#framework/utils/GameUtils';
import type { ItemView } from '../items/ItemView';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import { AnimationStage, ItemViewAnimation } from './ItemViewAnimation';

/**
 * Minimum speed of a dropped item, in design units per second. Over long distances, items are faster, because
 * `MAX_DROP_SECONDS` limits the time.
 */
const DROP_SPEED = 500;
const FAST_DROP_SPEED = 800;
const MAX_DROP_SECONDS = 0.2;
/** Scale of an item while it is dragged. */
const LIFTED_SCALE = 1.12;

/**
 * At normal speed, 60 units take 60 / 500 = 0.12 s. 400 units would take 0.8 s and are cut to 0.2
 * s. The limit applies from 100 units, or from 160 if `fast` is true.
 */
const getDropSeconds = (from: Point, to: Point, fast = false): number =>
  Math.min(distance(from, to) / (fast ? FAST_DROP_SPEED : DROP_SPEED), MAX_DROP_SECONDS);

const getSameViewMessage = (grid: GameBoardGrid | undefined): string =>
  `Same item view ${JSON.stringify(grid?.vector)}.`;

/** Animates items that are dragged, dropped, or moved automatically. */
export class ItemFlights {
  /**
   * The drag that follows the pointer now. It becomes null on release, while the record stays in
   * `dragItemAnimations` until the copy has arrived.
   */
  dragItemAnimation: ItemViewAnimation | null = null;
  private readonly dragItemAnimations = new Set<ItemViewAnimation>();
  private readonly putItemAnimations = new Set<ItemViewAnimation>();

  constructor(private readonly layer: GameBoardLayer) {}

  isBoardGridItemAnimating(grid: GameBoardGrid): boolean {
    return [...this.dragItemAnimations, ...this.putItemAnimations].some((each) => each.concerns(grid));
  }

  isBoardGridItemDragging(grid: GameBoardGrid): boolean {
    // Copies that were already released do not count here. Without a current drag, or if its item
    // has no cell, the result is false.
    return !!this.dragItemAnimation?.itemView?.boardGrid?.equalTo(grid);
  }

  onDragItemStart(itemView: ItemView, point: Point): void {
    const grid = itemView.boardGrid;
    // A refused start leaves `dragItemAnimation` unchanged and the item visible, because nothing
    // has been hidden or copied yet.
    if (!grid || this.isBoardGridItemAnimating(grid)) {
      Logger.info(getSameViewMessage(grid));
      return;
    }
    // Only the copy moves, so the original is hidden to avoid showing the item twice. Of the three
    // ways to end a drag, only `destroyDragItemViewAnimation()` shows it again.
    itemView.hide();
    const copy = this.createCopy(itemView, point);
    copy.reset();
    copy.showShadow();
    tween(copy.boundNode).to(0.08, { scale: LIFTED_SCALE }, { easing: 'quadOut' }).start();
    const record = new ItemViewAnimation(copy, itemView);
    record.stage = AnimationStage.Start;
    this.dragItemAnimations.add(record);
    this.dragItemAnimation = record;
  }

  onDragItemMove(point: Point): boolean {
    const record = this.dragItemAnimation;
    if (!record) return false;
    record.stage = AnimationStage.Animating;
    const { node } = record.animatingItemView;
    if (node) node.position = point;
    return true;
  }

  async animateDragItemViewToGrid(grid: GameBoardGrid, fast = false): Promise<void> {
    // Ends the drag before the first await, so that a new drag can start while this copy is still
    // gliding.
    const record = this.endDrag();
    if (!record) throw new PromiseError('No drag item view to animate.');
    record.targetGrid = grid;
    const { animatingItemView: copy } = record;
    const { center } = grid.rect;
    copy.hideShadow();
    const time = getDropSeconds(copy.boundNode.position, center, fast);
    await tween(copy.boundNode)
      .to(time, { ...center, scale: 1 })
      .finished();
    this.destroyDragItem(record);
  }

  async playDragItemViewScaleToPosition(point: Point): Promise<void> {
    // Unlike `animateDragItemViewToGrid()`, this resolves quietly if there is no drag.
    const record = this.endDrag();
    if (!record) return;
    const { animatingItemView: copy } = record;
    copy.hideShadow();
    await tween(copy.boundNode)
      .to(0.2, { ...point, scale: 0 })
      .finished();
    this.destroyDragItem(record);
  }

  destroyDragItemViewAnimation(): void {
    const record = this.endDrag();
    if (!record) return;
    // The drag is cancelled: the original reappears in its cell, and the copy is destroyed at
    // once, without a tween.
    record.itemView?.show();
    this.dragItemAnimations.delete(record);
    record.animatingItemView.destroy();
  }

  async playItemViewAnimateTo(itemView: ItemView, from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    // Only a copy flies. The original is neither hidden nor destroyed here, and `landAt()` cannot
    // end this flight.
    const copy = this.createCopy(itemView, from.rect.center);
    const time = getDropSeconds(from.rect.center, to.rect.center);
    await tween(copy.boundNode).to(time, to.rect.center).finished();
    this.destroyAnimationItemView(copy);
  }

  /** Ends the animation of an item that is moving to this cell, so that the player can use the item at once. */
  landAt(grid: GameBoardGrid): void {
    for (const record of [...this.putItemAnimations]) {
      if (!record.targetGrid?.equalTo(grid)) continue;
      // From here on, the cell no longer counts as animating because of this record, even before
      // the tweens are stopped.
      this.putItemAnimations.delete(record);
      const { node } = record.animatingItemView;
      if (!node) continue;
      node.active = false;
      tweens.stopAllByTarget(node);
    }
  }

  /**
   * Moves an item to its cell. `from` is in board coordinates. Rejects if another item is moving from or to this cell.
   */
  async playPutItemViewInBoardGridAnimation(itemView: ItemView, from: Point, grid: GameBoardGrid): Promise<void> {
    // This check must come before the new record is added, or the flight could find itself and
    // reject. On rejection, `itemView` is untouched.
    if (this.isBoardGridItemAnimating(grid)) throw new PromiseError(getSameViewMessage(grid));
    // The given view itself flies, not a copy, and it is destroyed at the end. Callers must not
    // use it afterwards.
    const record = new ItemViewAnimation(itemView);
    record.targetGrid = grid;
    record.stage = AnimationStage.Animating;
    this.putItemAnimations.add(record);
    const node = this.addToLayer(itemView, `put_animation_${grid.vector.x + 1}_${grid.vector.y + 1}`, from);
    const { center } = grid.rect;
    const customAnimation = this.layer.boardView.getItemFlayAnimation(node, center);
    if (customAnimation) await customAnimation.finished();
    else {
      // Two tweens run in parallel on one node. The scaling takes 0.2 + 10 / 30 s, which equals
      // the 16 / 30 s of the movement, so awaiting the movement covers both.
      tween(node)
        .to(0.2, { scale: 1.71 }, { easing: 'sineOut' })
        .to(10 / 30, { scale: 0.78 }, { easing: 'sineIn' })
        .start();
      await tween(node)
        .to(16 / 30, { x: center.x, y: center.y })
        .finished();
    }
    record.stage = AnimationStage.Over;
    // Does nothing if `landAt()` has already removed the record.
    this.putItemAnimations.delete(record);
    this.destroyAnimationItemView(itemView);
  }

  async playItemViewAnimationToPosition(itemView: ItemView, start: GameBoardGrid | Point, end: Point): Promise<void> {
    // A cell has a `rect` and a plain point does not, which tells the two kinds of `start` apart.
    const from = 'rect' in start ? start.rect.center : start;
    const node = this.addToLayer(itemView, 'animation_to_position', from);
    const customAnimation = this.layer.boardView.getItemFlayAnimation(node, end);
    if (customAnimation) await customAnimation.finished();
    else {
      // Growing and shrinking take 6 / 30 s each, together as long as the movement of 12 / 30 s.
      tween(node)
        .to(6 / 30, { scale: 1.71 }, { easing: 'sineOut' })
        .to(6 / 30, { scale: 1 }, { easing: 'sineIn' })
        .start();
      await tween(node)
        .to(12 / 30, end)
        .finished();
    }
    this.destroyAnimationItemView(itemView);
  }

  async playItemViewDisappearAnimation(itemView: ItemView): Promise<void> {
    // An item without a cell has no place to play the animation, so the method resolves without
    // creating a copy.
    const center = itemView.boardGrid?.rect.center;
    if (!center) return;
    const copy = this.createCopy(itemView, center);
    await copy.playDisappearAnim();
    copy.destroy();
  }

  /** Animates an item that was sold or discarded. */
  async playItemViewGoneAnimation(itemView: ItemView): Promise<void> {
    const center = itemView.boardGrid?.rect.center;
    if (!center) return;
    const copy = this.createCopy(itemView, center);
    await tween(copy.boundNode)
      .to(0.08, { scale: 1.12 }, { easing: 'quadOut' })
      .to(0.16, { scale: 0 }, { easing: 'quadIn' })
      .finished();
    // The copy has shrunk to scale 0, so it can go at once, without the extra frame used for
    // flights.
    copy.destroy();
  }

  /** Returns a visible copy of an item's view, drawn below all other animations. */
  private createCopy(itemView: ItemView, at: Point): ItemView {
    const copy = itemView.clone();
    copy.boundNode.position = at;
    this.layer.boundNode.addChild(copy.boundNode, 0);
    copy.show();
    return copy;
  }

  private addToLayer(itemView: ItemView, name: string, from: Point): Node {
    const node = itemView.boundNode;
    node.name = name;
    node.position = from;
    // Starts invisible; the scale tweens of the default flights make the item grow.
    node.scale = 0;
    // The flight does not wait for the reload to finish.
    void itemView.reload();
    this.layer.boundNode.addChild(node);
    return node;
  }

  /**
   * Leaves the record in `dragItemAnimations`. Each caller must remove it, or its cells could stay
   * blocked for new drags and puts.
   */
  private endDrag(): ItemViewAnimation | null {
    const record = this.dragItemAnimation;
    this.dragItemAnimation = null;
    if (record) record.stage = AnimationStage.Over;
    return record;
  }

  private destroyDragItem(record: ItemViewAnimation): void {
    // The record goes at once, but the view stays for one more frame, so the cell can already
    // accept a new animation.
    this.dragItemAnimations.delete(record);
    this.destroyAnimationItemView(record.animatingItemView);
  }

  /** Destroys the copy one frame later, so that there is no gap before the cell shows the item. */
  private destroyAnimationItemView(itemView: ItemView): void {
    void nextFramePromise(() => itemView.destroy());
  }
}
