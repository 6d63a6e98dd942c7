import { BaseActivityController, type RunRecord } from '#activity/BaseActivityController';
import { ScorePool } from '#activity/kit/rules/ScorePool';
import type { LeaveReason, LeavingItem } from '#board/boardMoments';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { ItemHelper } from '#board/items/ItemHelper';
import type { BaseActivityPayload } from '#board/marks/BaseActivityPayload';
import { getStoredItems } from '#board/marks/boardsWithMarks';
import { clearMarks } from '#board/marks/clearMarks';
import { MarkKind } from '#board/marks/MarkKind';
import { getOrderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { BoardType } from '#framework/constants/BoardType';
import { TickManager } from '#framework/time/TickManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import type { RewardItem } from '#schema/pb';
import { Frenzy, type FrenzyChange } from './Frenzy';
import type { CollectingNumbers } from './numbers';
import { trackOneInTen } from './trackOneInTen';

/** Value of `scorePool` at the start of an event run. */
const START_POINTS = 50;
/**
 * For items of this level, `chance.levelSix` is added to the chance of a mark. Higher levels add more, lower levels add
 * less.
 */
const BASE_LEVEL = 6;

/** The saved data of an event that puts marks on items, such as balloons. */
export interface CollectingRecord extends RunRecord {
  /**
   * Points in the event's pool. The more points there are, the higher is the chance that a merge brings a mark. Spent
   * energy adds points.
   */
  scorePool: number;
  /** Unix time in seconds when the last frenzy began, 0 if there was none. */
  lastBingeTs: number;
  /** Unix time in seconds when a merge last brought a special mark, 0 if none did. */
  lastColorTs: number;
  /** True if a merge has already brought a mark in this event run. The first mark costs no points of the pool. */
  send: boolean;
  runAwayTimes: number;
  startAfresh(first: { readonly activityId: string; readonly scorePool?: number }): void;
}

export interface MarkedItem<Mark> {
  readonly item: BaseItem;
  readonly row: MergeItemModel;
  readonly mark: Mark;
  readonly grid?: GameBoardGrid | undefined;
}

/** Points that are animated to the pass as one group. */
export interface Swarm {
  readonly points: number;
  readonly isSpecial?: boolean;
  /** The cell where the animation starts, if it is known. */
  readonly grid?: GameBoardGrid | undefined;
}

export const sumOf = (swarms: readonly Swarm[]): number => swarms.reduce((sum, { points }) => sum + points, 0);

/** The points that the player got for collected marks. */
export interface Collected {
  readonly swarms: readonly Swarm[];
}

/**
 * Base class for the rules of events that put marks on items. It decides when a merge brings a mark. Subclasses define
 * how many points a mark gives.
 */
export abstract class CollectingController<
  Mark extends BaseActivityPayload = BaseActivityPayload,
> extends BaseActivityController {
  abstract override get record(): CollectingRecord | undefined;
  abstract readonly numbers: CollectingNumbers;
  abstract readonly markName: 'balloon' | 'butterFly';
  /** The boards on which the event looks for marks, and on which a frenzy can begin. */
  abstract readonly boards: () => readonly BaseBoardData[];
  readonly frenzy = new Frenzy(this);
  readonly pool = new ScorePool(() => this.record, 'scorePool', {
    energyPerPoint: () => packNumber(this.numbers.energyPerPoint),
    isOpen: () => this.isPlayable,
  });

  /** Returns the points for a normal mark on an item of this type. 0 if such an item can't have a mark. */
  abstract pointsOn(row: MergeItemModel): number;
  protected abstract emptyMark(): Mark;
  /** Points that the pool loses for a new mark on an item of this type. */
  protected abstract costOf(row: MergeItemModel, kind: MarkKind, hasBubble: boolean): number;
  protected abstract reportSpecial(row: MergeItemModel): void;
  /**
   * Called when items with marks are gone, for example after a merge or a sale. Adds the player's points to the pass.
   */
  abstract collect(items: readonly LeavingItem[], end: LeaveReason, board: BoardType): Collected;
  abstract get pass(): BasePassCardViewController | undefined;
  /** Called when a frenzy begins, will soon end, or is over. */
  abstract showFrenzyChange(...news: FrenzyChange): void;

  markOn(item: BaseItem | undefined): Mark | undefined {
    const mark = item?.payload[this.markName] as Mark | undefined;
    return mark?.isValid ? mark : undefined;
  }

  newMark(kind: MarkKind): Mark {
    const mark = this.emptyMark();
    mark.appearTime = TickManager.timestamp;
    mark.dataType = kind;
    return mark;
  }

  /** Items with a mark, on the event's boards and in storage. Frozen items are left out. */
  get markedItems(): MarkedItem<Mark>[] {
    const grids = this.boards().flatMap(({ gameBoard }) => gameBoard.boardGrids);
    const places = [...grids.map((grid) => ({ item: grid.item, grid })), ...getStoredItems().map((item) => ({ item }))];
    return places.flatMap(({ item, ...place }) => {
      const [mark, row] = [this.markOn(item), item?.itemConfig];
      return item && row && mark && !item.isFrozen ? [{ item, row, mark, ...place }] : [];
    });
  }

  /** Returns the items on the board that can get a mark. */
  itemsWithoutMark({ gameBoard }: BaseBoardData): Omit<MarkedItem<never>, 'mark'>[] {
    return gameBoard.boardGrids.flatMap((grid) => {
      const { item } = grid;
      const row = grid.isItemValid && !item?.isFrozen && !this.markOn(item) ? item?.itemConfig : undefined;
      return item && row && this.pointsOn(row) > 0 ? [{ item, row, grid }] : [];
    });
  }

  /**
   * Decides whether the item that a merge creates gets a mark. Returns the mark, or undefined. The first suitable item
   * of an event run always gets a mark, later items at random.
   */
  drawMark(mergedId: string, nextId: string, hasBubble = false): Mark | undefined {
    const { record } = this;
    const row = ItemHelper.itemConfigForId(nextId);
    const canCarry = row !== undefined && ItemHelper.itemConfigForId(mergedId) && this.pointsOn(row) > 0;
    if (!record || !this.isPlayable || !canCarry) return undefined;
    if (!record.send) {
      record.send = true;
      return this.newMark(MarkKind.Normal);
    }
    if (Math.random() >= this.chanceOf(row) / 100) return undefined;
    const kind = this.canBeSpecial(row) ? MarkKind.Special : MarkKind.Normal;
    if (kind === MarkKind.Special) {
      this.reportSpecial(row);
      record.lastColorTs = TickManager.timestamp;
    } else {
      trackOneInTen('butterfly_get', {
        pool_score: this.pool.points,
        use_score: this.pointsOn(row),
        item_id: row.id,
      });
    }
    this.pool.spend(this.costOf(row, kind, hasBubble));
    return this.newMark(kind);
  }

  /** Removes the marks of the previous event run and resets the saved data. */
  override clearOldActivityData(): void {
    clearMarks(this.markName);
    this.record?.startAfresh({ activityId: String(this.activity?.id), scorePool: START_POINTS });
    PlayerManager.sync();
  }

  /** Returns the current board, or undefined if it is not one of `boards`. */
  boardInPlay(): BaseBoardData | undefined {
    const board = BoardController.getCurBoardData();
    return board && this.boards().find((each) => each === board);
  }

  boardOf(type: BoardType): BaseBoardData | undefined {
    return this.boards().find(({ boardType }) => boardType === type);
  }

  protected override onPlayable(): void {
    this.frenzy.start();
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.frenzy.stop();
    clearMarks(this.markName);
    return [];
  }

  protected reportCollected(row: MergeItemModel, end: LeaveReason): void {
    trackOneInTen('butterfly_com_lose', {
      pool_score: this.pool.points,
      lose_type: end,
      get_num: this.pointsOn(row),
      item_id: row.id,
    });
  }

  protected addPassPoints(swarms: readonly Swarm[]): void {
    const points = sumOf(swarms);
    if (points <= 0) return;
    this.pass?.addPoints(points);
    PlayerManager.sync();
  }

  private chanceOf(row: MergeItemModel): number {
    const { base, pointsPerPercent, levelSix, perLevel, neededByOrder } = this.numbers.chance;
    const poolChance = this.pool.chance(packNumber(base), packNumber(pointsPerPercent));
    const levelChance = packNumber(levelSix) - packNumber(perLevel) * (BASE_LEVEL - row.lv);
    const { curBoardType } = BoardController;
    const orders = curBoardType === undefined ? [] : getOrderManager()?.getAllNeedItemIds(curBoardType);
    const orderChance = orders?.includes(row.mergeTarget) ? packNumber(neededByOrder) : 0;
    return Math.floor((poolChance + levelChance + orderChance) * 100) / 100;
  }

  private canBeSpecial({ lv }: MergeItemModel): boolean {
    const { level, pool, pause } = this.numbers.special;
    const isRested = TickManager.timestamp - (this.record?.lastColorTs ?? 0) >= packNumber(pause);
    const isDue = lv >= packNumber(level) && this.pool.points >= packNumber(pool) && isRested;
    return isDue && !this.markedItems.some(({ mark }) => mark.dataType === MarkKind.Special);
  }
}
