/*
 * Plays firefly flights and keeps two lights, one for items in the firefly event and one for full
 * bottles. Each flight gets a new view and asks `frames` for a node, whereas a light takes one
 * node on first use and afterwards moves, detaches and attaches that same node. Calls that take a
 * vector go through `gridAt()` and do nothing if the layer is invalid or the cell has no valid
 * item; the remove methods skip that check.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { createInstance } from '#framework/registry';
import type { ChildView } from '#framework/views/ChildView';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import { isFullBottleItem } from './events';
import type { FrameAnimations } from './FrameAnimations';
import { LoadedFrames } from './templates';

/** One firefly in flight; the firefly event brings its view. */
interface FireflyAnimation extends ChildView {
  hideCall: (() => void) | undefined;
  flyTo(target: Point): Promise<void>;
  animHide(): Promise<void>;
}

/** A light that stands over the one cell that qualifies. */
interface Light {
  readonly template: string;
  readonly qualifies: (grid: GameBoardGrid) => boolean;
  /**
   * Undefined until `place()` first gets a node. Afterwards it is kept even while hidden, so its
   * `parent` tells whether the light is on display.
   */
  node: Node | undefined;
}

/** Flying fireflies and the lights of their event. The animation layer owns it. */
export class Fireflies {
  private readonly marked: Light = {
    template: LoadedFrames.fireflyLight,
    qualifies: ({ item }) => !!item?.payload.firefly?.inEvent,
    node: undefined,
  };
  private readonly bottle: Light = {
    template: LoadedFrames.bottleLight,
    qualifies: ({ item }) => !!item && isFullBottleItem(item),
    node: undefined,
  };

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  async load(): Promise<void> {
    for (const template of [LoadedFrames.firefly, this.marked.template, this.bottle.template]) {
      await this.frames.load(template, this.layer.boundNode);
    }
  }

  async playFireflyAnimationFlyFromTo(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    if (from.isItemValid && to.isItemValid) await this.release(from)?.flyTo(to.rect.center);
  }

  async playFireflyHideAnimation(vector: Point): Promise<void> {
    const grid = this.gridAt(vector);
    if (grid) await this.release(grid)?.animHide();
  }

  playFireflyMtLightAnimation(vector: Point): void {
    const grid = this.gridAt(vector);
    // Only puts up a light that isn't showing; it neither moves a visible one nor tests
    // `qualifies`.
    if (grid && !this.marked.node?.parent) this.place(this.marked, grid);
  }

  refreshFireflyMtLightAnimation(vector: Point): void {
    this.refresh(this.marked, vector);
  }

  refreshFireflyBottleLightAnimation(vector: Point): void {
    this.refresh(this.bottle, vector);
  }

  hideFireflyMtLightAnimation(vector: Point): void {
    this.hide(this.marked, vector);
  }

  hideFireflyBottleLightAnimation(vector: Point): void {
    this.hide(this.bottle, vector);
  }

  removeFireflyMtLightAnimation(): void {
    this.marked.node?.removeFromParent();
  }

  removeFireflyBottleLightAnimation(): void {
    this.bottle.node?.removeFromParent();
  }

  private release(grid: GameBoardGrid): FireflyAnimation | undefined {
    if (!this.layer.isValid()) return undefined;
    const view = createInstance<FireflyAnimation>('FireflyAnimation', this.layer);
    const node = view && this.frames.dequeueSingle(LoadedFrames.firefly);
    if (!view || !node) {
      // Without a node the view can't be used, so it is destroyed here. Otherwise its `hideCall`
      // does that.
      view?.destroy();
      return undefined;
    }
    view.bindNode(node);
    view.hideCall = () => view.destroy();
    node.position = grid.rect.center;
    return view;
  }

  private refresh(light: Light, vector: Point): void {
    const grid = this.gridAt(vector);
    if (!grid) return;
    // A qualifying cell draws the light to itself, even from another cell. A cell that doesn't
    // qualify takes it down only if no cell on the board is lit, because the light may be standing
    // over a different one.
    if (light.qualifies(grid)) this.place(light, grid);
    else if (
      light.node?.parent &&
      !this.layer.gameBoardContext.gameBoard.boardGrids.some((each) => isLit(light, each))
    ) {
      light.node?.removeFromParent();
    }
  }

  /**
   * Call this while the qualifying item is still in its cell; once it has gone, the light stays
   * where it is.
   */
  private hide(light: Light, vector: Point): void {
    const grid = this.gridAt(vector);
    if (grid && light.qualifies(grid)) light.node?.removeFromParent();
  }

  private place(light: Light, { rect }: GameBoardGrid): void {
    // A failed attempt leaves `node` undefined, so the next call tries again.
    light.node ??= this.frames.dequeueSingle(light.template);
    if (!light.node) return;
    this.frames.containerOf(light.template)?.addChild(light.node);
    light.node.position = rect.center;
  }

  private gridAt(vector: Point): GameBoardGrid | undefined {
    const grid = this.layer.isValid() ? this.layer.gameBoardContext.gameBoard.gridAt(vector) : undefined;
    return grid?.isItemValid ? grid : undefined;
  }
}

/**
 * Stricter than `qualifies` alone: a frozen item doesn't keep a light up.
 */
const isLit = (light: Light, grid: GameBoardGrid): boolean =>
  grid.isItemValid && !grid.item?.isFrozen && light.qualifies(grid);
