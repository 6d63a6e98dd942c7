import { expect, test, vi } from 'vitest';
import { LevelModel, MainTaskModel } from '#config/generated/models';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { DragResult } from '../items/ItemDefine';
import { itemConfigForId } from '../items/itemRows';
import { ProduceItem } from '../items/ProduceItem';
import { RulesPlay, seededRandom } from '../testing/RulesPlay';

/** The bot sells an item if fewer cells than this are empty. */
const MIN_EMPTY_CELLS = 3;
const MAX_STEPS = 20_000;
/** The `taskType` of the small orders, which are drawn at random. */
const QUICK_ORDER_TYPE = 3;

const lineOf = (id: string): string | undefined => itemConfigForId(id)?.ownchain;

/** A bot that tries to uncover all items of the board. It always has energy, and waits for refills. */
class Opener extends RulesPlay {
  /** Plays until no move is left. */
  async open(): Promise<void> {
    for (let step = 1; step <= MAX_STEPS; step++) {
      this.energy = 100;
      const moved =
        this.mergeIntoIce() || this.merge() || this.receiveItem() || this.sellIfFull() || (await this.produce());
      if (!moved) return;
      this.check(`Step ${step}`);
    }
    throw new Error(`Still covered after ${MAX_STEPS} steps: ${this.covered}.`);
  }

  get covered(): string[] {
    return this.grids.flatMap(({ item }) => (item?.isFrozen && item.itemId) || []);
  }

  /** Drops an item on the same item under ice. */
  private mergeIntoIce(): boolean {
    return this.grids.some((to) => {
      const from = to.isSealed && this.movableGrids.find(({ item }) => item?.itemId === to.item?.itemId);
      return from && this.drop(from, to) === DragResult.Merge;
    });
  }

  /** Merges two equal items, next to a box if possible. */
  private merge(): boolean {
    const { movableGrids: free } = this;
    return free.some((from) => {
      const twin = free.find((each) => each !== from && this.drag.predictDragResult(from, each) === DragResult.Merge);
      if (!twin) return false;
      const place = this.grids.find((each) => each.isEmpty && this.touchesBox(each));
      const isBeside = this.touchesBox(twin) || !place;
      if (!isBeside) this.drop(twin, place);
      return this.drop(from, isBeside ? twin : place) === DragResult.Merge;
    });
  }

  private touchesBox({ vector: { x, y } }: GameBoardGrid): boolean {
    return this.grids.some(
      ({ vector, item }) => item?.isInvisible && Math.abs(vector.x - x) + Math.abs(vector.y - y) === 1,
    );
  }

  private receiveItem(): boolean {
    return this.data.gameBoard.validGridCount > MIN_EMPTY_CELLS && this.receive();
  }

  /** Sells the least useful item if too few cells are empty. Prefers low levels, and lines without covered items. */
  private sellIfFull(): boolean {
    if (this.data.gameBoard.validGridCount >= MIN_EMPTY_CELLS) return false;
    const wanted = new Set(this.covered.map(lineOf));
    const worth = ({ item }: GameBoardGrid) =>
      (wanted.has(item?.itemConfig?.ownchain) ? 100 : 0) + (item?.itemConfig?.lv ?? 0);
    const [least] = this.movableGrids.filter(({ isItemProduce }) => !isItemProduce).sort((a, b) => worth(a) - worth(b));
    if (least) this.sell(least);
    return least !== undefined;
  }

  /**
   * Finds a producer that gives items of the same line as an item under ice. Taps this producer, or waits for its
   * refill. Starts with the lowest level under ice.
   */
  private async produce(): Promise<boolean> {
    const makers = this.movableGrids.filter(({ item }) => item instanceof ProduceItem && item.itemConfig?.cdTime);
    const under = this.grids.filter(({ isSealed }) => isSealed);
    under.sort((a, b) => (a.item?.itemConfig?.lv ?? 0) - (b.item?.itemConfig?.lv ?? 0));
    for (const { item: wanted } of under) {
      const fitting = makers.filter(({ item }) =>
        item?.itemConfig?.createData.some((drop) => lineOf(drop.split('_')[0] ?? '') === wanted?.itemConfig?.ownchain),
      );
      const [maker] = fitting;
      if (!maker) continue;
      const ready = fitting.find(({ item }) => item instanceof ProduceItem && item.canProduce);
      if (ready) {
        this.tap(ready);
        this.tap(ready);
      } else await this.stage.frames(1, 300);
      return true;
    }
    return false;
  }
}

test('can uncover the whole first board with the rewards of orders and levels', async () => {
  const play = new Opener();
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(1));
  for (const [index, { reward }] of LevelModel.modelsArray.entries()) {
    await play.open();
    if (!play.covered.length) break;
    const orders = MainTaskModel.modelsArray.filter(
      ({ taskType, Levelunlockid }) => taskType !== QUICK_ORDER_TYPE && Levelunlockid === index + 1,
    );
    for (const id of [...orders.flatMap(({ rewardItems }) => rewardItems), ...reward]) play.give(id);
  }
  vi.restoreAllMocks();
  expect(play.covered).toEqual([]);
});
