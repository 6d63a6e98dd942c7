import { LeaveReason, type LeavingItem } from '#board/boardMoments';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BalloonBingeComeEvent, BalloonBingeOverEvent, BalloonTypeChangedEvent } from '#board/items/ItemDefine';
import { BalloonPayload, BalloonType, naughtyBalloonSeconds } from '#board/marks/BalloonPayload';
import { getBoardsWithMarks } from '#board/marks/boardsWithMarks';
import { MarkKind } from '#board/marks/MarkKind';
import type { MergeItemModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { randomElement } from '#framework/utils/lists';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { EnActivityType } from '#schema/pb';
import {
  type Collected,
  CollectingController,
  type MarkedItem,
  type Swarm,
  sumOf,
} from '../collecting/CollectingController';
import type { FrenzyChange } from '../collecting/Frenzy';
import { introduce } from '../collecting/introduce';
import { BalloonData } from './BalloonData';
import { news } from './news';
import { bubbleShare, naughtyNumbers, numbers } from './numbers';

/** Maximum number of escapes until the player catches a naughty balloon. */
const MAX_ESCAPES = 2;

/** Why an item no longer has a naughty balloon. These numbers are sent in reports. */
enum EndReason {
  RanAway = 1,
  Caught = 2,
  Sold = 3,
  Expired = 4,
}

/** How a naughty balloon has come to its item. These numbers are sent in reports. */
enum AppearanceReason {
  ByMerge = 1,
  ByEscape = 2,
}

export interface CollectedBalloons extends Collected {
  /** What happened to the naughty balloon. If it has escaped, this is its new cell. */
  readonly naughtyOutcome?: 'sold' | 'caught' | GameBoardGrid | undefined;
}

/**
 * The rules of the balloon event. Merges on the main board and on the boards of cups can bring balloons. If the item
 * with the naughty balloon leaves the board, the balloon can escape to another item.
 */
@controller('BalloonController')
export class BalloonController extends CollectingController<BalloonPayload> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_BALLOON;
  readonly markName = 'balloon';
  readonly numbers = numbers;
  readonly boards = getBoardsWithMarks;

  get record(): BalloonData | undefined {
    return PlayerManager.instance?.userData.activityData.balloonData;
  }

  get pass(): BasePassCardViewController | undefined {
    return Entry.getController('BalloonPassCardViewController');
  }

  /**
   * Returns the points of a normal balloon on an item of this type. 0 for the last item of a line, which can't get a
   * balloon.
   */
  pointsOn({ ballnum, mergeTarget }: MergeItemModel): number {
    return mergeTarget === '0' ? 0 : ballnum;
  }

  collect(items: readonly LeavingItem[], end: LeaveReason, board: BoardType): CollectedBalloons {
    // The naughty balloon can't escape to a cell that is being emptied.
    const left = items.flatMap(({ grid }) => grid ?? []);
    const plain: Swarm[] = [];
    let caught: Swarm | undefined;
    let naughtyOutcome: CollectedBalloons['naughtyOutcome'];
    for (const { item, grid } of items) {
      const [mark, row] = [this.markOn(item), item.itemConfig];
      // An item in a bubble has only a copy of the naughty balloon, which gives no points.
      if (!mark || !row || (mark.isLimit && !grid && end === LeaveReason.Taken)) continue;
      const markedItem = { item, row, mark, grid };
      if (!mark.isLimit) this.reportCollected(row, end);
      else
        naughtyOutcome =
          end === LeaveReason.Sold ? this.lose(markedItem) : (this.escape(markedItem, left, board) ?? 'caught');
      if (mark.isLimit && naughtyOutcome === 'caught') caught = this.catch(markedItem);
      else plain.push({ points: this.pointsOn(row), grid });
    }
    const swarms = caught ? [...plain, caught] : [{ points: sumOf(plain) }];
    this.addPassPoints(swarms);
    return { swarms: swarms.filter(({ points }) => points > 0), naughtyOutcome };
  }

  /** Turns a naughty balloon whose time is over into a normal one, and returns its points to `pool`. */
  changeBalloonType(mark: BalloonPayload, type: BalloonType): void {
    if (!mark.isLimit || type !== BalloonType.NORMAL) return;
    const markedItem = this.markedItems.find((each) => each.mark === mark);
    if (markedItem) {
      this.reportLost(markedItem, EndReason.Expired);
      this.pool.add(this.pointsOn(markedItem.row));
      // Dispatched before the type changes, because the board animates the disappearance only if the balloon is still
      // naughty.
      this.eventManager?.dispatchEvent(BalloonTypeChangedEvent, markedItem.grid?.vector);
    }
    mark.type = type;
  }

  /**
   * Called when the player opens a board. During a frenzy, adds its balloons to this board. Otherwise removes the
   * balloons that an earlier frenzy has left there.
   */
  enterBoard(type: BoardType): void {
    const board = this.isPlayable ? this.boardOf(type) : undefined;
    if (!board) return;
    this.frenzy.updateBoard(board);
    // Shows the balloons that were just added.
    if (this.frenzy.isOn) this.eventManager?.dispatchEvent(BalloonTypeChangedEvent);
  }

  showFrenzyChange(...[turn, board]: FrenzyChange): void {
    if (turn === 'begins') {
      this.eventManager?.dispatchEvent(BalloonBingeComeEvent, board);
      void introduce(news.frenzy, 'checkBalloonBingeGuide');
    } else if (turn === 'endsSoon') void introduce(news.frenzyEnds);
    else this.eventManager?.dispatchEvent(BalloonBingeOverEvent);
  }

  protected override get themeKey(): string {
    return `balloon_theme_changed${this.activity?.id}`;
  }

  protected emptyMark(): BalloonPayload {
    return new BalloonPayload();
  }

  protected costOf(row: MergeItemModel, _kind: MarkKind, hasBubble: boolean): number {
    const share = packNumber(bubbleShare);
    return this.pointsOn(row) * (hasBubble && share < 1 ? 1 + share : 1);
  }

  protected reportSpecial(row: MergeItemModel): void {
    this.reportAppearance(row, AppearanceReason.ByMerge);
  }

  /**
   * Moves the naughty balloon to another item, and returns the cell of that item. Returns undefined if it can't escape.
   */
  private escape(
    markedItem: MarkedItem<BalloonPayload>,
    left: readonly GameBoardGrid[],
    type: BoardType,
  ): GameBoardGrid | undefined {
    const { record } = this;
    const board = markedItem.grid && this.boardOf(type);
    const canRun =
      record && record.runAwayTimes < MAX_ESCAPES && this.pool.points >= packNumber(naughtyNumbers.escapePool);
    if (!board || !canRun) return undefined;
    const refuges = this.itemsWithoutMark(board).filter(
      ({ row, grid }) => row.lv >= packNumber(naughtyNumbers.refugeLevel) && grid && !left.includes(grid),
    );
    const refuge = randomElement(refuges);
    if (!refuge?.grid) return undefined;
    refuge.item.addMark(this.newMark(MarkKind.Special));
    this.pool.spend(this.pointsOn(refuge.row));
    record.runAwayTimes++;
    this.reportLost(markedItem, EndReason.RanAway);
    markedItem.item.payload.clearBalloon();
    this.reportAppearance(refuge.row, AppearanceReason.ByEscape);
    return refuge.grid;
  }

  private lose(markedItem: MarkedItem<BalloonPayload>): 'sold' {
    this.reportLost(markedItem, EndReason.Sold);
    return 'sold';
  }

  private catch(markedItem: MarkedItem<BalloonPayload>): Swarm {
    const { record } = this;
    const worth = this.pointsOn(markedItem.row);
    const times = packNumber(
      (record?.runAwayTimes ?? 0) >= MAX_ESCAPES ? naughtyNumbers.lateFactor : naughtyNumbers.earlyFactor,
    );
    const points = Math.max(0, Math.min(packNumber(naughtyNumbers.maxPoints), Math.round(worth * times)));
    if (markedItem.grid) this.reportLost(markedItem, EndReason.Caught, points);
    this.pool.spend(Math.max(0, points - worth));
    if (record) record.runAwayTimes = 0;
    return { points, isSpecial: true };
  }

  private reportAppearance({ id, lv, ballnum }: MergeItemModel, way: AppearanceReason): void {
    trackEvent('naughtyball_get', {
      get_type: way,
      escape_num: this.record?.runAwayTimes ?? 0,
      pool_score: this.pool.points,
      use_score: ballnum,
      item_id: id,
      new_time: naughtyBalloonSeconds(lv),
    });
  }

  private reportLost({ row, mark }: MarkedItem<BalloonPayload>, end: EndReason, points = 0): void {
    trackEvent('naughtyball_lose', {
      lose_type: end,
      item_id: row.id,
      get_num: row.ballnum,
      use_score: points,
      pool_score: this.pool.points,
      escape_num: this.record?.runAwayTimes ?? 0,
      left_time: mark.duration,
    });
  }
}

activityRecord('balloonData', () => new BalloonData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    balloonData: BalloonData;
  }
}
