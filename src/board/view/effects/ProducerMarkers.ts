/*
 * Chooses the marker of a cell from the item in it, and lets `FrameAnimations` show or hide it. A
 * refresh first removes the cell's old markers and then chooses again, so it can be repeated
 * whenever the cell changes. The pair of markers for free production needs prefabs that are loaded
 * on first use, and a successful load ends in another refresh of the cell.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { CustomBoxItem } from '#board/items/CustomBoxItem';
import { ItemHelper } from '#board/items/ItemHelper';
import { ProduceItem } from '#board/items/ProduceItem';
import { hasHiddenProducerMarker } from '#board/marks/markDefinitions';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import type { FrameAnimations } from './FrameAnimations';
import { EffectTemplates, LoadedEffectTemplates } from './templates';

const LOWER_OFFSET = { x: 0, y: -20 };

/** Shows markers on producers that can give items, and on open chests. */
export class ProducerMarkers {
  /** Cells whose marker for free production is still loading. */
  private readonly dynamicLoadingAnimation = new Set<string>();

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
    private readonly backNode: () => Node,
  ) {}

  refreshProduceAnimationAtVector(vector: Point): void {
    const grid = this.layer.gameBoardContext.gameBoard.gridAt(vector);
    if (!grid) return;
    this.hideProduceAnimationAtVector(vector);
    // An item that isn't valid counts as no item, so the cell just stays without a marker.
    const item = grid.isItemValid ? grid.item : undefined;
    if (item instanceof ProduceItem) this.markProducer(grid, item);
    else if (item instanceof CustomBoxItem && item.hasShow) {
      this.frames.showFrameAnimationAtVector(EffectTemplates.openChest, vector, true, LOWER_OFFSET);
    }
  }

  hideProduceAnimationAtVector(vector: Point): void {
    for (const template of [EffectTemplates.ready, EffectTemplates.readyBox, EffectTemplates.openChest]) {
      this.frames.hideFrameAnimationAtVector(template, vector);
    }
    this.hideNoCDProduceAnimationAtVector(vector);
  }

  /**
   * Shows the marker of a producer that doesn't use up its stock now. Returns false if the marker was already visible.
   */
  showNoCDProduceAnimationAtVector(vector: Point): boolean {
    const { freeFront, freeBack } = LoadedEffectTemplates;
    const key = this.frames.key(freeBack, vector);
    const loaded = this.frames.has(freeFront) && this.frames.has(freeBack);
    if (!loaded) {
      // While the prefabs load, further calls for the same cell don't start another load. The
      // result is true although nothing is visible yet.
      if (!this.dynamicLoadingAnimation.has(key)) void this.loadThenShow(key, vector);
      return true;
    }
    if (this.frames.shownAt(freeFront, vector) || this.frames.shownAt(freeBack, vector)) return false;
    for (const template of [freeFront, freeBack]) this.frames.showFrameAnimationAtVector(template, vector, true);
    return true;
  }

  hideNoCDProduceAnimationAtVector(vector: Point): void {
    for (const template of [LoadedEffectTemplates.freeFront, LoadedEffectTemplates.freeBack]) {
      this.frames.hideFrameAnimationAtVector(template, vector);
    }
  }

  async loadFreeMarkers(): Promise<boolean> {
    const front = await this.frames.load(LoadedEffectTemplates.freeFront);
    // `backNode()` is called only after the front marker has loaded. If the front marker fails,
    // the back one is not requested.
    return front && this.frames.load(LoadedEffectTemplates.freeBack, this.backNode());
  }

  private markProducer({ vector }: GameBoardGrid, item: ProduceItem): void {
    const itemId = item.itemId ?? '';
    if (item.isFrozen || hasHiddenProducerMarker(item)) return;
    // Checked before `canProduce`, so a free producer gets its marker even if `canProduce` is
    // false.
    if (ItemHelper.checkFreeProduce(itemId)) {
      this.showNoCDProduceAnimationAtVector(vector);
    } else if (item.canProduce) {
      // An `energyUse` of 1 shows `ready`, moved by -20 in y. With 0 or without a config,
      // `readyBox` appears without an offset.
      if ((item.itemConfig?.energyUse ?? 0) > 0) {
        this.frames.showFrameAnimationAtVector(EffectTemplates.ready, vector, true, LOWER_OFFSET);
      } else this.frames.showFrameAnimationAtVector(EffectTemplates.readyBox, vector, true);
    }
  }

  /** Loads the markers, and then refreshes the cell, because its item may have changed meanwhile. */
  private async loadThenShow(key: string, vector: Point): Promise<void> {
    this.dynamicLoadingAnimation.add(key);
    const loaded = await this.loadFreeMarkers();
    // Also removed if the result is false, because otherwise later refreshes of this cell could
    // not try to load again.
    this.dynamicLoadingAnimation.delete(key);
    if (loaded) this.refreshProduceAnimationAtVector(vector);
  }
}
