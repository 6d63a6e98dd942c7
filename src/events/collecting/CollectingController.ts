import { BaseActivityController, type RunRecord } from '#activity/BaseActivityController';
import { ScorePool } from '#activity/kit/ScorePool';
import type { LeaveReason, LeavingItem } from '#board/boardMoments';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { ItemHelper } from '#board/items/ItemHelper';
import type { BaseActivityPayload } from '#board/marks/BaseActivityPayload';
import { storedItems } from '#board/marks/boardsWithMarks';
import { clearMarks } from '#board/marks/clearMarks';
import { MarkKind } from '#board/marks/MarkKind';
import { orderManager } from '#board/orders';
import { BoardController } from '#board/registry/BoardController';
import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { BoardType } from '#framework/BoardType';
import { TickManager } from '#framework/TickManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import type { RewardItem } from '#schema/pb';
import { Frenzy, type FrenzyChange } from './Frenzy';
import type { CollectingNumbers } from './numbers';
import { trackOneInTen } from './trackOneInTen';

/** What a new run begins with. */
const START_POINTS = 50;
/** The level from which chances are counted. */
const BASE_LEVEL = 6;

/** What the save remembers of such an event. */
export interface CollectingRecord extends RunRecord {
  /** Filled by energy, emptied by what the event gives. */
  scorePool: number;
  /** When the last frenzy began, and when a merge has brought the last special mark; 0 for never. */
  lastBingeTs: number;
  lastColorTs: number;
  /** The first merge of a run brings a mark for nothing. */
  send: boolean;
  runAwayTimes: number;
  startAfresh(first: { readonly activityId: string; readonly scorePool?: number }): void;
}

/** A thing with its mark. */
export interface MarkedItem<Mark> {
  readonly item: BaseItem;
  readonly row: MergeItemModel;
  readonly mark: Mark;
  readonly grid?: GameBoardGrid | undefined;
}

/** Points that fly to the pass together. */
export interface Swarm {
  readonly points: number;
  readonly isSpecial?: boolean;
  /** They come from this cell, not from where the things went. */
  readonly grid?: GameBoardGrid | undefined;
}

export const sumOf = (swarms: readonly Swarm[]): number => swarms.reduce((sum, { points }) => sum + points, 0);

/** What came of marked things that have left the board. */
export interface Collected {
  readonly swarms: readonly Swarm[];
}

/**
 * The rules of events whose marks settle on merged things and are collected with them: how likely a merge brings one, what
 * it takes from the pool, and how the run begins and ends. Each event says what its marks are worth and how they leave.
 */
export abstract class CollectingController<
  Mark extends BaseActivityPayload = BaseActivityPayload,
> extends BaseActivityController {
  abstract override get record(): CollectingRecord | undefined;
  abstract readonly numbers: CollectingNumbers;
  abstract readonly markName: 'balloon' | 'butterFly';
  /** Where a frenzy reaches, and where its leftovers are taken away. */
  abstract readonly boards: () => readonly BaseBoardData[];
  readonly frenzy = new Frenzy(this);
  readonly pool = new ScorePool(() => this.record, 'scorePool', {
    energyPerPoint: () => packNumber(this.numbers.energyPerPoint),
    isOpen: () => this.isPlayable,
  });

  /** What a mark on such a thing is worth; 0 when it carries none. */
  abstract pointsOn(row: MergeItemModel): number;
  protected abstract emptyMark(): Mark;
  /** What the pool pays for a mark that a merge has brought. */
  protected abstract priceOf(row: MergeItemModel, kind: MarkKind, hasBubble: boolean): number;
  protected abstract reportSpecial(row: MergeItemModel): void;
  /** Things leave the board with their marks: their points are in the pass when this answers. */
  abstract collect(items: readonly LeavingItem[], end: LeaveReason, board: BoardType): Collected;
  abstract get pass(): BasePassCardViewController | undefined;
  /** Board and player hear of it. */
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

  /** Things with their marks, in all places where they stay. */
  get marked(): MarkedItem<Mark>[] {
    const grids = this.boards().flatMap(({ gameBoard }) => gameBoard.boardGrids);
    const places = [...grids.map((grid) => ({ item: grid.item, grid })), ...storedItems().map((item) => ({ item }))];
    return places.flatMap(({ item, ...place }) => {
      const [mark, row] = [this.markOn(item), item?.itemConfig];
      return item && row && mark && !item.isFrozen ? [{ item, row, mark, ...place }] : [];
    });
  }

  /** Things on a board that a mark can be put on. */
  itemsWithoutMark({ gameBoard }: BaseBoardData): Omit<MarkedItem<never>, 'mark'>[] {
    return gameBoard.boardGrids.flatMap((grid) => {
      const { item } = grid;
      const row = grid.isItemValid && !item?.isFrozen && !this.markOn(item) ? item?.itemConfig : undefined;
      return item && row && this.pointsOn(row) > 0 ? [{ item, row, grid }] : [];
    });
  }

  /** What settles on the thing that a merge makes. */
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
    this.pool.spend(this.priceOf(row, kind, hasBubble));
    return this.newMark(kind);
  }

  /** A new run finds nothing of the one before. */
  override clearOldActivityData(): void {
    clearMarks(this.markName);
    this.record?.startAfresh({ activityId: String(this.activity?.id), scorePool: START_POINTS });
    PlayerManager.sync();
  }

  /** The board in play, when the event reaches it. */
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
    const ofPool = this.pool.chance(packNumber(base), packNumber(pointsPerPercent));
    const ofThing = packNumber(levelSix) - packNumber(perLevel) * (BASE_LEVEL - row.lv);
    const { curBoardType } = BoardController;
    const orders = curBoardType === undefined ? [] : orderManager()?.getAllNeedItemIds(curBoardType);
    const ofOrders = orders?.includes(row.mergeTarget) ? packNumber(neededByOrder) : 0;
    return Math.floor((ofPool + ofThing + ofOrders) * 100) / 100;
  }

  private canBeSpecial({ lv }: MergeItemModel): boolean {
    const { level, pool, pause } = this.numbers.special;
    const isRested = TickManager.timestamp - (this.record?.lastColorTs ?? 0) >= packNumber(pause);
    const isDue = lv >= packNumber(level) && this.pool.points >= packNumber(pool) && isRested;
    return isDue && !this.marked.some(({ mark }) => mark.dataType === MarkKind.Special);
  }
}
