import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { ScorePool } from '#activity/kit/rules/ScorePool';
import { showNotice } from '#activity/news/showNotice';
import { ExtraBornType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { recycleItemLines } from '#board/recycling/lineRecycling';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { guideManager } from '#common/guides';
import { CatTaskModel, ChallengeCattaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { PetActivityData } from './PetActivityData';

export type CatOrder = CatTaskModel | ChallengeCattaskModel;

/** Item ID of the fish that producers drop, by board. */
const FISH_BY_BOARD: Readonly<Partial<Record<BoardType, string>>> = {
  [BoardType.MAIN]: '10260',
  [BoardType.CUP]: '1460098',
};
const FISH_LINES = ['20039', '1470023'];
const CAT = 'remote/-pet/cat-2/Cat';

class FishPool extends ScorePool<'scorePool'> {
  override add(points: number): void {
    const before = this.points;
    super.add(points);
    if (this.points === before) return;
    Logger.debug(`Pet pass ${points > 0 ? 'add' : 'reduce'} score ${Math.abs(points)}, after ${this.points}`);
  }
}

/**
 * Rules of the hungry cat. Spent energy fills a pool of points that the player cannot see. A fuller pool makes fish on
 * the board more likely, and allows orders of the cat and vans with fish. All of these give points for the cat's pass.
 */
@controller('PetPassCardController')
export class PetPassCardController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_PET;
  readonly pool = new FishPool(() => this.record, 'scorePool', {
    energyPerPoint: () => packNumber('catEnergy'),
    onlyWholePoints: true,
    isOpen: () => this.isPlayable,
  });
  private extraItemHandle = 0;
  /**
   * Tells the player at the board that the cat has eaten the remaining fish, as soon as the player is idle and no
   * window is open.
   */
  private readonly automaticNotice = new AutomaticPage(
    () => true,
    () => void showNotice({ textKey: 'cat_news_last_meal', figure: [CAT, 'Eating3-2', 'PlayBall'] }),
    { keepsWaiting: true },
  );

  get record(): PetActivityData | undefined {
    return PlayerManager.instance?.userData.activityData.petActivityData;
  }

  override get playLevel(): number {
    return packNumber('catLevel');
  }

  override onGameStart(): void {
    this.addDailyPoints();
    this.extraItemHandle =
      Entry.getController('BoardExtraBornController')?.registerExtraBornEvent((board) => this.drawFish(board)) ?? 0;
  }

  override onDestroy(): void {
    Entry.getController('BoardExtraBornController')?.unregisterExtraBornEvent(this.extraItemHandle);
  }

  /** Returns the table rows for the cat's orders on a board. */
  ordersOn(board: BoardType): readonly CatOrder[] {
    if (board === BoardType.MAIN) return CatTaskModel.modelsArray;
    return board === BoardType.CUP ? ChallengeCattaskModel.modelsArray : [];
  }

  /** Returns true if the event is open and the cat has orders on this board. */
  validForBoard(board: BoardType): boolean {
    return this.isActivityOpen && this.ordersOn(board).length > 0;
  }

  /** Called after an order of the cat, with the number of points that it takes from the pool. */
  onLimitTaskComplete(points: number): void {
    this.pool.spend(points);
  }

  /** Returns the points of a fish, or 0 for other items. */
  pointsOf(itemId: string): number {
    const { useRestype, useResnum = 0 } = ItemHelper.itemConfigForId(itemId) ?? {};
    return useRestype === ResourceType.PetPassValue ? useResnum : 0;
  }

  /** Decides whether a producer also drops a fish. The first fish of an event run is free and guaranteed. */
  drawFish(board: BoardType | undefined): ExtraBornInfo | undefined {
    const { record, pool } = this;
    const fish = board === undefined ? undefined : FISH_BY_BOARD[board];
    if (guideManager()?.isExecuting() || !this.isPlayable || !record || !fish) return undefined;
    const found = { itemIds: [fish], type: ExtraBornType.NICE };
    if (!record.hadGift) {
      record.hadGift = true;
      return found;
    }
    if (GameUtils.randomInt(0, 100) > pool.chance(packNumber('fishChance'), packNumber('fishPointsPerPercent')))
      return undefined;
    pool.spend(packNumber('fishCost'));
    trackEvent('cat_get', { pool_score: pool.points });
    return found;
  }

  protected override onPlayable(): void {
    this.addDailyPoints();
  }

  /** Removes the remaining fish and the cat's orders. */
  protected override leaveRun(): readonly RewardItem[] {
    this.feedLastFish(recycleItemLines(FISH_LINES));
    const orders = PlayerManager.instance?.userData.taskData;
    for (const board of [BoardType.MAIN, BoardType.CUP]) {
      orders?.getBoardTaskData(board)?.clearWithType(TaskType.PetLimitTask);
    }
    return [];
  }

  /** Adds the points of the fish to the cat's pass. Does nothing if the pass belongs to another event run. */
  private feedLastFish(fish: readonly string[]): void {
    const pass = Entry.getController('PetPassCardViewController');
    if (!fish.length || !pass || pass.runId !== this.record?.activityId) return;
    pass.addPoints(fish.reduce((points, id) => points + this.pointsOf(id), 0));
    pass.passCardUpLevel();
    pass.refreshRedDot();
    this.automaticNotice.openWhenIdle();
  }

  /**
   * Adds the daily points to the pool, once a day in each event run. Adds none if the event can't be played at this
   * moment.
   */
  addDailyPoints(): void {
    const { record } = this;
    if (!record || TickManager.isTimeToday(record.lastSendTs)) return;
    this.pool.add(packNumber('catDailyPoints'));
    record.lastSendTs = TickManager.timestamp;
  }
}

activityRecord('petActivityData', () => new PetActivityData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    petActivityData: PetActivityData;
  }
}
