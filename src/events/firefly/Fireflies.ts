/*
 * Puts moving fireflies and two lights on the board layer. `Fireflies` makes a new view for each
 * flight or fade, while each `Light` keeps one node and moves it from cell to cell. Both take
 * their nodes by template from `FrameAnimations` and start from a cell with a valid item. If the
 * layer is no longer valid, or no node is available, a request to show something ends without
 * effect.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { FrameAnimations } from '#board/view/effects/FrameAnimations';
import type { CellLight, FireflyEffects } from '#board/view/effects/MarkEffects';
import type { GameBoardLayer } from '#board/view/layers/GameBoardLayer';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { FireflyAnimation } from './FireflyAnimation';
import { isLamp, isLit } from './things';

const FOLDER = 'remote/-firefly/board';
const FIREFLY = `${FOLDER}/firefly_animation`;

/**
 * The animations of this event on the board: flying fireflies, a light over the lit producer, and a light over a lamp.
 */
export class Fireflies implements FireflyEffects {
  readonly producerLight: Light;
  readonly bottleLight: Light;

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {
    this.producerLight = new Light(layer, frames, `${FOLDER}/firefly_mt_light`, isLit);
    this.bottleLight = new Light(layer, frames, `${FOLDER}/firefly_bottle_light`, isLamp);
  }

  async load(): Promise<void> {
    for (const template of [FIREFLY, this.producerLight.template, this.bottleLight.template]) {
      await this.frames.load(template);
    }
  }

  refreshAt(vector: Point): void {
    this.producerLight.refreshAt(vector);
    this.bottleLight.refreshAt(vector);
  }

  hideAt(vector: Point): void {
    this.producerLight.hideAt(vector);
    this.bottleLight.hideAt(vector);
  }

  async flyFromTo(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    // If `createFirefly()` returns undefined, the wait ends at once. Otherwise it ends when the
    // firefly arrives, because `flyTo()` does not wait for the fade that follows.
    if (from.isItemValid && to.isItemValid) await this.createFirefly(from)?.flyTo(to.rect.center);
  }

  async fadeAt(vector: Point): Promise<void> {
    const grid = cellWithItem(this.layer, vector);
    if (grid) await this.createFirefly(grid)?.animHide();
  }

  private createFirefly(grid: GameBoardGrid): FireflyAnimation | undefined {
    const node = this.layer.isValid() ? this.frames.dequeueSingle(FIREFLY) : undefined;
    if (!node) return undefined;
    const view = new FireflyAnimation(this.layer);
    view.bindNode(node);
    // Must be set before `flyTo()` or `animHide()` runs, because the fade they share calls it last
    // to destroy the view.
    view.hideCall = () => view.destroy();
    node.position = grid.rect.center;
    return view;
  }
}

/** A light that is shown over one item at a time. */
class Light implements CellLight {
  private node: Node | undefined;

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
    readonly template: string,
    private readonly isOn: (grid: GameBoardGrid) => boolean,
  ) {}

  appearAt(vector: Point): void {
    const grid = cellWithItem(this.layer, vector);
    // `isOn` is not asked here, so the light can appear before the item counts as lit. A light
    // that already has a parent stays where it is.
    if (grid && !this.node?.parent) this.place(grid);
  }

  refreshAt(vector: Point): void {
    const grid = cellWithItem(this.layer, vector);
    if (!grid) return;
    // The item in this cell decides first. If it is not on, the light goes only when no unfrozen
    // item on the board is on, so refreshing one cell does not remove the light from another.
    if (this.isOn(grid)) this.place(grid);
    else if (this.node?.parent && !this.layer.gameBoardContext.gameBoard.boardGrids.some((each) => this.isOver(each))) {
      this.remove();
    }
  }

  hideAt(vector: Point): void {
    const grid = cellWithItem(this.layer, vector);
    if (grid && this.isOn(grid)) this.remove();
  }

  remove(): void {
    // Only detaches the node. The field keeps it, so the next `place()` uses it again.
    this.node?.removeFromParent();
  }

  private isOver(grid: GameBoardGrid): boolean {
    return grid.isItemValid && !grid.item?.isFrozen && this.isOn(grid);
  }

  private place({ rect }: GameBoardGrid): void {
    this.node ??= this.frames.dequeueSingle(this.template);
    if (!this.node) return;
    this.frames.containerOf(this.template)?.addChild(this.node);
    this.node.position = rect.center;
  }
}

function cellWithItem(layer: GameBoardLayer, vector: Point): GameBoardGrid | undefined {
  const grid = layer.isValid() ? layer.gameBoardContext.gameBoard.gridAt(vector) : undefined;
  return grid?.isItemValid ? grid : undefined;
}
