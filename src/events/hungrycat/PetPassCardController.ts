import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/AutomaticPage';
import { ScorePool } from '#activity/kit/ScorePool';
import { showNotice } from '#activity/news/showNotice';
import { ExtraBornType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { recycleItemLines } from '#board/recycling/lineRecycling';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { guideManager } from '#common/guides';
import { CatTaskModel, ChallengeCattaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { GameUtils } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { PetActivityData } from './PetActivityData';

export type CatOrder = CatTaskModel | ChallengeCattaskModel;

/** The fish that productions bring. Other boards have none. */
const FISH: Readonly<Partial<Record<BoardType, string>>> = { [BoardType.MAIN]: '10260', [BoardType.CUP]: '1460098' };
const FISH_LINES = ['20039', '1470023'];
const CAT = 'remote/-pet/cat-2/Cat';

/** Tells testers what goes in and out. */
class FishPool extends ScorePool<'scorePool'> {
  override add(points: number): void {
    const before = this.points;
    super.add(points);
    if (this.points === before) return;
    Logger.debug(`Pet pass ${points > 0 ? 'add' : 'reduce'} score ${Math.abs(points)}, after ${this.points}`);
  }
}

/**
 * The rules of the hungry cat: energy fills a hidden pool. What lies in it makes fish on the board more likely, and is paid
 * out by the cat's own orders and by vans full of fish; all of that feeds the cat, whose meals are points of its pass.
 */
@controller('PetPassCardController')
export class PetPassCardController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_PET;
  readonly pool = new FishPool(() => this.record, 'scorePool', {
    energyPerPoint: () => packNumber('catEnergy'),
    whole: true,
    isOpen: () => this.isPlayable,
  });
  private drops = 0;
  /** At the board, as soon as no window is open. */
  private readonly lastMeal = new AutomaticPage(
    () => true,
    () => void showNotice({ words: 'cat_news_last_meal', figure: [CAT, 'Eating3-2', 'PlayBall'] }),
    { waits: true },
  );

  get record(): PetActivityData | undefined {
    return PlayerManager.instance?.userData.activityData.petActivityData;
  }

  override get playLevel(): number {
    return packNumber('catLevel');
  }

  override onGameStart(): void {
    this.giveDaily();
    this.drops =
      Entry.getController('BoardExtraBornController')?.registerExtraBornEvent((board) => this.drawFish(board)) ?? 0;
  }

  override onDestroy(): void {
    Entry.getController('BoardExtraBornController')?.unregisterExtraBornEvent(this.drops);
  }

  /** The cat's own orders on a board. */
  ordersOn(board: BoardType): readonly CatOrder[] {
    if (board === BoardType.MAIN) return CatTaskModel.modelsArray;
    return board === BoardType.CUP ? ChallengeCattaskModel.modelsArray : [];
  }

  /** Orders pay for the cat here. */
  validForBoard(board: BoardType): boolean {
    return this.isActivityOpen && this.ordersOn(board).length > 0;
  }

  /** An order has cost points of the pool. */
  onLimitTaskComplete(points: number): void {
    this.pool.spend(points);
  }

  /** What a fish is worth; 0 for other things. */
  pointsOf(itemId: string): number {
    const { useRestype, useResnum = 0 } = ItemHelper.itemConfigForId(itemId) ?? {};
    return useRestype === ResourceType.PetPassValue ? useResnum : 0;
  }

  /** Whether a production with energy brings a fish, too. */
  drawFish(board: BoardType | undefined): ExtraBornInfo | undefined {
    const { record, pool } = this;
    const fish = board === undefined ? undefined : FISH[board];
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
    this.giveDaily();
  }

  /** Nobody can feed fish to a cat that has left: it eats the last ones as it goes. */
  protected override leaveRun(): readonly RewardItem[] {
    this.feed(recycleItemLines(FISH_LINES));
    const orders = PlayerManager.instance?.userData.taskData;
    for (const board of [BoardType.MAIN, BoardType.CUP]) {
      orders?.getBoardTaskData(board)?.clearWithType(TaskType.PetLimitTask);
    }
    return [];
  }

  /** As long as the run that is left still shows, what was reached in it can be claimed. */
  private feed(fish: readonly string[]): void {
    const pass = Entry.getController('PetPassCardViewController');
    if (!fish.length || !pass || pass.runId !== this.record?.activityId) return;
    pass.addPoints(fish.reduce((points, id) => points + this.pointsOf(id), 0));
    pass.passCardUpLevel();
    pass.refreshRedDot();
    this.lastMeal.openWhenIdle();
  }

  /** With the first start of a day, or at midnight, also for whoever cannot play yet: his day is used up. */
  giveDaily(): void {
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

declare module '#framework/Controllers' {
  interface Controllers {
    PetPassCardController: PetPassCardController;
  }
}
