import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType } from '#board/items/ItemDefine';
import { isProduceItemType } from '#board/items/itemLines';
import { Circle, clamp, type Point } from '#engine/math';
import { Node } from '#engine/Node';
import { EventName } from '#framework/constants/GameEnum';
import { AppEvent } from '#platform/ad/AppEvent';
import { GameBoardLayer } from '../layers/GameBoardLayer';
import type { BubbleView } from './BubbleView';

const GUIDE_RADIUS = 68;
/** `restrictBubblePosition()` keeps the centre of a bubble at least this far from the edges of the board. */
const EDGE_MARGIN = 60;
const FIRST_MOVE = { x: 80, y: 200 };

/**
 * A bubble covers a cell if the distance between their centres is smaller than this, horizontally and vertically. 1 is
 * the size of the cell.
 */
const COVER_DISTANCE = 0.8;

const isProducer = ({ item }: GameBoardGrid): boolean =>
  isProduceItemType(item?.itemConfig?.isCreator ?? ItemType.Merge);

/** The bubbles above a board. All shells are drawn above the items in the bubbles. */
export class GameBoardBubbleLayer extends GameBoardLayer {
  private readonly views: BubbleView[] = [];
  private readonly itemContainers = new Map<string, Node>();
  private bubbleCoverContainer = new Node('bubble_cover');
  private dragingBubbleView: BubbleView | null = null;
  /** The bubble that a tutorial explains. Its countdown is paused. */
  private tutorialBubble: BubbleView | undefined;

  override onInit(): void {
    this.boundNode.addChild(this.bubbleCoverContainer);
    this.addEventListener(EventName.GUIDE_END, () => {
      const view = this.tutorialBubble;
      this.tutorialBubble = undefined;
      if (view && this.views.includes(view)) view.bubble?.resume();
    });
    this.addEventListener(AppEvent.AD_START, () => {
      for (const view of this.views) view.onAdStart();
    });
    this.addEventListener(AppEvent.AD_END, () => {
      for (const view of this.views) view.onAdEnd();
    });
  }

  override onDestroy(): void {
    this.clear();
  }

  clear(): void {
    for (const view of this.views.splice(0)) view.destroy();
    this.dragingBubbleView = null;
  }

  get bubbleViews(): readonly BubbleView[] {
    return this.views;
  }

  addBubbleView(bubbleView: BubbleView): void {
    const { bubble, bubbleNode, bubbleItemNode } = bubbleView;
    if (!bubble || !bubbleNode || !bubbleItemNode) return;
    this.bubbleCoverContainer.addChild(bubbleNode);
    this.containerForAtlasName(bubble.item?.atlasName ?? '').addChild(bubbleItemNode);
    const { position } = bubble;
    bubbleNode.position = position;
    bubbleItemNode.position = position;
    this.views.push(bubbleView);
    const target = this.restrictBubblePosition(this.randomBubbleInitPosition(position));
    bubbleView.playAppearAnimation(target, () => this.findCellBesideProducers(target));
  }

  /** Returns the topmost bubble at this position. */
  hitTest(point: Point): BubbleView | undefined {
    return this.views.findLast((view) => view.hitTest(point));
  }

  onDragBubble(bubbleView: BubbleView, point: Point): void {
    if (!bubbleView.isValid) return;
    this.dragingBubbleView = bubbleView;
    bubbleView.updateLocation(point);
  }

  /** Moves the dragged bubble. Returns false if no bubble is being dragged. */
  onDragBubbleMove(point: Point): boolean {
    const view = this.dragingBubbleView;
    if (!view?.isValid) return false;
    view.updateLocation(this.restrictBubblePosition(point));
    return true;
  }

  onDragBubbleEnd(point: Point): boolean {
    const dragged = this.onDragBubbleMove(point);
    this.dragingBubbleView = null;
    return dragged;
  }

  bubbleViewWithId(id: string): BubbleView | undefined {
    return this.views.find((view) => view.bubble?.id === id);
  }

  destroyBubbleViewWithId(id: string): void {
    const view = this.bubbleViewWithId(id);
    if (!view) return;
    this.views.splice(this.views.indexOf(view), 1);
    view.burst();
  }

  /** Returns the area of the first bubble for a tutorial, and pauses its countdown until the tutorial ends. */
  guideShape(): Circle | undefined {
    const [first] = this.views;
    const shell = first?.bubbleTransform;
    if (!first || !shell) return undefined;
    first.bubble?.pause();
    this.tutorialBubble = first;
    const { x, y } = shell.worldPosition;
    return new Circle(x, y, GUIDE_RADIUS);
  }

  /**
   * Returns where a new bubble moves first: from its start (`x`, `y`) towards the middle of the board. In spite of the
   * name, the position is not random.
   */
  private randomBubbleInitPosition({ x, y }: Point): Point {
    return {
      x: x > this.width / 2 ? x - FIRST_MOVE.x : x + FIRST_MOVE.x,
      y: y > this.height / 2 ? y - FIRST_MOVE.y : y + FIRST_MOVE.y,
    };
  }

  /**
   * If a bubble at `from` would cover a producer, returns the centre of the nearest cell without a producer. Otherwise
   * returns undefined.
   */
  private findCellBesideProducers(from: Point): Point | undefined {
    const grids = this.gameBoardContext.gameBoard.boardGrids;
    const covers = ({ center: { x, y }, rect: { width, height } }: GameBoardGrid): boolean =>
      Math.abs(from.x - x) < width * COVER_DISTANCE && Math.abs(from.y - y) < height * COVER_DISTANCE;
    if (!grids.some((grid) => isProducer(grid) && covers(grid))) return undefined;
    const getDistance = ({ center: { x, y } }: GameBoardGrid): number => Math.hypot(from.x - x, from.y - y);
    return grids.filter((grid) => !isProducer(grid)).toSorted((a, b) => getDistance(a) - getDistance(b))[0]?.center;
  }

  private restrictBubblePosition({ x, y }: Point): Point {
    return { x: clamp(x, EDGE_MARGIN, this.width - EDGE_MARGIN), y: clamp(y, EDGE_MARGIN, this.height - EDGE_MARGIN) };
  }

  private containerForAtlasName(atlasName: string): Node {
    const found = this.itemContainers.get(atlasName);
    if (found) return found;
    const newContainer = this.container(atlasName);
    this.itemContainers.set(atlasName, newContainer);
    this.bubbleCoverContainer.moveToEnd();
    return newContainer;
  }
}
