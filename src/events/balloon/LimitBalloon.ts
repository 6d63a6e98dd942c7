/*
 * Shows a single balloon node that is reused for whichever cell has the naughty balloon. load must
 * have finished before anything can appear. The methods that take a position look up its cell
 * first and do nothing if it has no valid item. moveTo attaches the node and places it, and remove
 * only detaches it. During an escape, the animating flag keeps refreshAt and restartAt from
 * pulling the node to a cell.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { FrameAnimations } from '#board/view/effects/FrameAnimations';
import type { BalloonEffects } from '#board/view/effects/MarkEffects';
import type { GameBoardLayer } from '#board/view/layers/GameBoardLayer';
import { engine } from '#engine/Engine';
import { lerp, type Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { LimitBalloonAnimation } from './LimitBalloonAnimation';

const TEMPLATE = 'remote/-balloon/board/board_limit_balloon';
const RISE_HEIGHT = 100;

/** Shows the naughty balloon over its item, and animates it when it escapes to another item. */
export class LimitBalloon implements BalloonEffects {
  private createdBalloon: LimitBalloonAnimation | undefined;
  /** Identifies the current escape animation. An older animation that finds another value here does not continue. */
  private currentFlight: object | undefined;

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  async load(): Promise<void> {
    await this.frames.load(TEMPLATE);
  }

  async appearAt(vector: Point): Promise<void> {
    const grid = this.gridAt(vector);
    const mark = grid?.item?.payload.balloon;
    if (!grid || !mark?.isLimit || !this.balloon) return;
    // Comes first, because the node may be detached and still at the place of its last appearance.
    this.moveTo(grid);
    this.balloon.startCountDown(mark.interval);
    await this.balloon.playAppearAnimation();
  }

  refreshAt(vector: Point): void {
    const grid = this.gridAt(vector);
    const item = grid?.item;
    if (!grid || !item || !this.balloon) return;
    // This cell has no naughty balloon, but the node may be showing the one of another cell. It is
    // removed only if no cell has one.
    if (!item.payload.balloon?.isLimit) {
      if (!this.layer.gameBoardContext.gameBoard.boardGrids.some(hasNaughtyBalloon)) this.remove();
    } else if (!this.balloon.animating) {
      this.moveTo(grid);
      this.balloon.tryStartCountDown(item.limitBalloonCountDownInterval);
    }
  }

  restartAt(vector: Point): void {
    const grid = this.gridAt(vector);
    if (!grid?.item?.payload.balloon?.isLimit || !this.balloon || this.balloon.animating) return;
    this.moveTo(grid);
    this.balloon.startCountDown(grid.item.limitBalloonCountDownInterval);
  }

  async disappearAt(vector: Point): Promise<void> {
    if (!this.gridAt(vector)?.item?.payload.balloon?.isLimit || !this.balloon) return;
    await this.balloon.playDisappearAnimation();
    this.remove();
  }

  /**
   * Must be called while the item still has its balloon. Afterwards the check fails and the node
   * stays.
   */
  hideAt(vector: Point): void {
    if (this.gridAt(vector)?.item?.payload.balloon?.isLimit) this.remove();
  }

  remove(): void {
    this.balloon?.node?.removeFromParent();
  }

  /**
   * Animates the balloon to the item at the board position `vector`: it rises, crosses two quarters of the board, and
   * comes down.
   */
  async runAwayTo(vector: Point): Promise<void> {
    const grid = this.gridAt(vector);
    const { balloon } = this;
    const node = balloon?.node;
    if (!grid?.item?.payload.balloon?.isValid || !balloon || !node) return;
    const quarters = this.quarters();
    const start = quarters.findIndex((quarter) => quarter.contains(node.position));
    // A balloon outside the board starts no escape. This is checked before stopFlight, so an
    // escape already running is not disturbed.
    if (start < 0) return;
    const flight = {};
    // Must come before the next two lines, because it clears both the flight and the flag.
    this.stopFlight();
    this.currentFlight = flight;
    balloon.animating = true;
    this.frames.containerOf(TEMPLATE)?.addChild(node);
    const { x, y } = grid.rect.center;
    // The quarters are numbered row by row, so from quarter 0 the balloon crosses 1 and 2, and
    // from quarter 3 it crosses 0 and 1.
    const over = [1, 2].flatMap((step) => quarters[(start + step) % quarters.length] ?? []);
    // These are functions, not started tweens, so that each part begins where the one before has
    // ended and can still be skipped.
    const ways = [
      () => tween(node).by(1, { y: RISE_HEIGHT }, { easing: 'sineIn' }).delay(0.5).finished(),
      ...over.map((quarter) => () => this.flyInto(node, quarter)),
      () =>
        tween(node)
          .to(0.8, { x, y: y + RISE_HEIGHT }, { easing: 'sineIn' })
          .delay(0.5)
          .to(1, { x, y }, { easing: 'sineIn' })
          .finished(),
    ];
    for (const fly of ways) if (this.currentFlight === flight) await fly();
    // Only the latest escape may clean up. An older one that ends late would otherwise stop the
    // animation of its successor.
    if (this.currentFlight === flight) this.stopFlight();
  }

  /** Stops the escape animation at the balloon's current position. */
  stopFlight(): void {
    this.currentFlight = undefined;
    if (!this.balloon?.animating) return;
    this.balloon.animating = false;
    if (this.balloon.node) engine.tweens.stopAllByTarget(this.balloon.node);
  }

  /** The naughty balloon. It is created when it is first needed. undefined until its prefab is loaded. */
  private get balloon(): LimitBalloonAnimation | undefined {
    // If no node is available yet, nothing is stored, and the next access tries again.
    const node = this.createdBalloon ? undefined : this.frames.dequeueSingle(TEMPLATE);
    if (node) {
      this.createdBalloon = new LimitBalloonAnimation(this.layer);
      this.createdBalloon.bindNode(node);
      // The node stays detached until moveTo or runAwayTo adds it to the container.
      node.removeFromParent();
    }
    return this.createdBalloon;
  }

  private async flyInto(node: Node, { x, y, width, height }: Rect): Promise<void> {
    const start = node.position;
    // Keeps the end away from the edges. On a layer of 800 by 1200, quarter 1 begins at x 400 and
    // y 0, which gives x = 750 and a random y from 100 to 500.
    const end = { x: x <= 10 ? x + 50 : x + width - 50, y: lerp(y + 100, y + height - 100, Math.random()) };
    // Lies halfway in x and at the greater y of both ends, so the path bulges in the direction in
    // which the balloon rises.
    const control = { x: (start.x + end.x) / 2, y: Math.max(start.y, end.y) };
    await TweenUtils.bezierTo(node, 0.8, start, control, end).finished();
    playSound(AudioPath.BALL_ESCAPE);
  }

  private quarters(): Rect[] {
    const width = this.layer.width / 2;
    const height = this.layer.height / 2;
    return [0, height].flatMap((y) => [0, width].map((x) => new Rect(x, y, width, height)));
  }

  private moveTo(grid: GameBoardGrid): void {
    const node = this.balloon?.node;
    if (!node) return;
    // Needed each time, because remove may have detached the node.
    this.frames.containerOf(TEMPLATE)?.addChild(node);
    node.position = grid.rect.center;
  }

  private gridAt(vector: Point): GameBoardGrid | undefined {
    // An invalid layer counts as having no cells, so late calls do nothing.
    const grid = this.layer.isValid() ? this.layer.gameBoardContext.gameBoard.gridAt(vector) : undefined;
    return grid?.isItemValid ? grid : undefined;
  }
}

/**
 * Frozen items do not count, so a balloon on one of them does not keep the node on the board.
 */
const hasNaughtyBalloon = ({ isItemValid, item }: GameBoardGrid): boolean =>
  isItemValid && !!item && !item.isFrozen && !!item.payload.balloon?.isLimit;
