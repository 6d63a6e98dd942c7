import { LeaveReason, type LeavingItem } from '#board/boardMoments';
import { ButterFlyBingeStatusEvent, ButterFlyTypeChangedEvent } from '#board/items/ItemDefine';
import { ButterFlyPayload, ButterFlyType } from '#board/marks/ButterFlyPayload';
import { getMainBoard } from '#board/marks/boardsWithMarks';
import { MarkKind } from '#board/marks/MarkKind';
import type { MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { EnActivityType } from '#schema/pb';
import { type Collected, CollectingController } from '../collecting/CollectingController';
import type { FrenzyChange } from '../collecting/Frenzy';
import { introduce } from '../collecting/introduce';
import { ButterFlyData } from './ButterFlyData';
import { news } from './news';
import { numbers } from './numbers';

/** Factor for the points of a coloured butterfly: those that the player gets, and those that `pool` loses. */
const COLOURED_FACTOR = 2;

/**
 * The rules of the butterfly event. Merges can bring butterflies. A coloured one gives double points for a limited
 * time.
 */
@controller('ButterFlyController')
export class ButterFlyController extends CollectingController<ButterFlyPayload> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_BUTTERFLY;
  readonly markName = 'butterFly';
  readonly numbers = numbers;
  readonly boards = getMainBoard;

  get record(): ButterFlyData | undefined {
    return PlayerManager.instance?.userData.activityData.butterFlyData;
  }

  get pass(): BasePassCardViewController | undefined {
    return Entry.getController('ButterFlyPassCardViewController');
  }

  pointsOn({ butterflynum }: MergeItemModel): number {
    return butterflynum;
  }

  /**
   * Returns the points for the butterflies on these items, and adds them to the pass. Items that a tool has turned into
   * others give no points.
   */
  collect(items: readonly LeavingItem[], end: LeaveReason): Collected {
    const left = end === LeaveReason.Processed ? [] : items;
    const found = left.flatMap(({ item }) => {
      const [mark, row] = [this.markOn(item), item.itemConfig];
      return mark && row ? [{ mark, row, points: this.pointsOn(row) * (mark.isColor ? COLOURED_FACTOR : 1) }] : [];
    });
    for (const { mark, row, points } of found) {
      if (mark.isColor) this.reportEnd(row, end, { get_num: points });
      else this.reportCollected(row, end);
    }
    const points = found.reduce((sum, each) => sum + each.points, 0);
    const swarms = points > 0 ? [{ points, isSpecial: found.some(({ mark }) => mark.isColor) }] : [];
    this.addPassPoints(swarms);
    return { swarms };
  }

  /**
   * Changes the type of a butterfly. If a coloured one becomes normal because its time is over, its extra points return
   * to `pool`.
   */
  changeButterFlyType(mark: ButterFlyPayload, type: ButterFlyType): void {
    const markedItem = this.markedItems.find((each) => each.mark === mark);
    if (markedItem && mark.isColor && type === ButterFlyType.Normal) {
      const points = this.pointsOn(markedItem.row);
      this.reportEnd(markedItem.row, EXPIRED_END_REASON, { return_score: points });
      this.pool.add(points);
    }
    mark.type = type;
    this.eventManager?.dispatchEvent(ButterFlyTypeChangedEvent);
  }

  showFrenzyChange(...[turn]: FrenzyChange): void {
    if (turn === 'begins') {
      this.eventManager?.dispatchEvent(ButterFlyBingeStatusEvent);
      void introduce(news.frenzy, 'checkButterFlyBingeGuide');
    } else if (turn === 'endsSoon') void introduce(news.frenzyEnds);
    else this.eventManager?.dispatchEvent(ButterFlyTypeChangedEvent);
  }

  /** Returns the main board, even if the player sees another one. */
  override boardInPlay() {
    return this.boards()[0];
  }

  protected emptyMark(): ButterFlyPayload {
    return new ButterFlyPayload();
  }

  protected costOf(row: MergeItemModel, kind: MarkKind): number {
    return this.pointsOn(row) * (kind === MarkKind.Special ? COLOURED_FACTOR : 1);
  }

  protected reportSpecial(row: MergeItemModel): void {
    trackEvent('butterfly_task_lose', {
      pool_score: this.pool.points,
      use_score: this.costOf(row, MarkKind.Special),
      item_id: row.id,
    });
  }

  private reportEnd({ id }: MergeItemModel, end: number, points: Readonly<Record<string, number>>): void {
    trackEvent('butterfly_time_lose', { pool_score: this.pool.points, lose_type: end, item_id: id, ...points });
  }
}

/** Value of "lose_type" in reports, for a coloured butterfly whose time is over. */
const EXPIRED_END_REASON = 4;

activityRecord('butterFlyData', () => new ButterFlyData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    butterFlyData: ButterFlyData;
  }
}
