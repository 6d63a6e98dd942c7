import { BaseActivityController } from '#activity/BaseActivityController';
import { ScorePool } from '#activity/kit/rules/ScorePool';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { BornActivityType, FireflyEventOverEvent, FireflyEventStartEvent } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { ProduceItem } from '#board/items/ProduceItem';
import { getMainBoard } from '#board/marks/boardsWithMarks';
import { clearMarks } from '#board/marks/clearMarks';
import { FireflyPayload } from '#board/marks/FireflyPayload';
import { recycleItemLines } from '#board/recycling/lineRecycling';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { BornActivityData, BornResult } from '#board/rules/BornResult';
import { MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { pick } from '#framework/utils/lists';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { FireflyData } from './FireflyData';
import { LAMP_LINE_ID, LANTERN_ITEM_ID, LANTERN_LINE_ID } from './FireflyDefine';
import { numbers } from './numbers';
import { isLantern } from './things';

/** Number of fireflies that producers must have given before the player can join a match. */
const FIREFLIES_TO_JOIN_MATCH = 3;
/**
 * Number of productions until the player gets the guaranteed firefly. The count starts again at each start of the game.
 */
const PRODUCTIONS_UNTIL_GIFT = 3;
/**
 * Approximate chance in percent that a production of the lit producer gives a firefly. Twice as high while double
 * energy is switched on.
 */
const LIT_CHANCE = 50;
/** Each time this many fireflies were lost, a message explains why. */
const LOST_FIREFLIES_PER_MESSAGE = 5;
/** Item line of the sewing box, which never lights up. */
const SEWING_BOX_LINE = '20007';
/** Usual number of seconds until the game checks again whether a producer can light up. */
const CHECK_SECONDS = 60;

/** Why a producer is no longer lit. The numbers are used in reports. */
enum LightEnd {
  Time = 1,
  Empty = 2,
}

/**
 * The rules of the fireflies on the board. Some productions also give a firefly. Fireflies fill lanterns, and a full
 * lantern becomes a lamp.
 * Sometimes a producer lights up and gives many fireflies. `FireflyMatchController` has the rules of the match between
 * two teams.
 */
@controller('FireflyController')
export class FireflyController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_FIREFLY;
  readonly pool = new ScorePool(() => this.record, 'scorePool', {
    energyPerPoint: numbers.energyPerPoint,
    onlyWholePoints: true,
    isOpen: () => this.isPlayable,
  });
  private lostCount = 0;
  private productions = 0;
  private timer = 0;
  private secondsUntilCheck = 0;
  private dropHandles: readonly number[] = [];

  get record(): FireflyData | undefined {
    return PlayerManager.instance?.userData.activityData.fireflyData;
  }

  override get playLevel(): number {
    return numbers.playLevel();
  }

  get canJoinMatch(): boolean {
    return (this.record?.catchCount ?? 0) >= FIREFLIES_TO_JOIN_MATCH;
  }

  /** True from the moment when a producer lights up until its time is over or it has given all of its fireflies. */
  get isLit(): boolean {
    const { lastEventTimes = 0, eventProduceCount = 0 } = this.record ?? {};
    return (
      lastEventTimes + numbers.lightTime() > TickManager.timestamp && eventProduceCount < numbers.maxLightFireflies()
    );
  }

  override onGameStart(): void {
    const board = Entry.getController('BoardExtraBornController');
    if (!board) return;
    this.dropHandles = [
      board.registerExtraBornEvent((type, result) => this.tryExtraBornItem(type, result)),
      board.registerBornActivityDataEvent((type, producer) => this.tryBornActivityDatas(type, producer)),
    ];
  }

  override onDestroy(): void {
    const board = Entry.getController('BoardExtraBornController');
    for (const handle of this.dropHandles) {
      board?.unregisterExtraBornEvent(handle);
      board?.unregisterBornActivityDataEvent(handle);
    }
    this.stopTimer();
  }

  isFullBottleItem(itemId: string): boolean {
    return lineOf(itemId) === LAMP_LINE_ID;
  }

  isBottleItem(itemId: string): boolean {
    return [LANTERN_LINE_ID, LAMP_LINE_ID].includes(lineOf(itemId));
  }

  onPowerConsume(energy: number): void {
    this.pool.fill(energy);
  }

  /** Replaces a produced item by a lantern, once in each event run. */
  tryExtraBornItem(board: BoardType | undefined, result: BornResult): undefined {
    const { record } = this;
    const lantern =
      board === BoardType.MAIN && this.isPlayable && result.bornItem ? newItem(LANTERN_ITEM_ID) : undefined;
    if (!record || record.hadSendBottle || !lantern) return;
    record.hadSendBottle = true;
    result.setBornItem(lantern);
  }

  /** Returns a firefly if this production gives one. */
  tryBornActivityDatas(board: BoardType | undefined, producer: ProduceItem): readonly BornActivityData[] {
    const { record } = this;
    if (!record || board !== BoardType.MAIN || !this.isPlayable || producer.isFrozen) return [];
    if (record.hadSendBottle) this.productions++;
    const isFree = this.takeGuaranteedFirefly(record) || this.drawFirefly(record, producer);
    return isFree ? [{ type: BornActivityType.FIREFLY, count: 1 }] : [];
  }

  /**
   * Adds the fireflies to the score of a running match, and to the first lantern with space. Returns the cell of this
   * lantern, or undefined if there is none.
   */
  collect(count: number): GameBoardGrid | undefined {
    Entry.getController('FireflyMatchController')?.tryAddMatchValue(count);
    const lantern = cells().find(({ item }) => isLantern(item) && !item.hadAchieved);
    if (isLantern(lantern?.item)) lantern.item.addValue(count);
    return lantern;
  }

  /** Counts a lost firefly. Returns true if a message must explain why it was lost. */
  checkDisappearTips(): boolean {
    this.lostCount = (this.lostCount + 1) % LOST_FIREFLIES_PER_MESSAGE;
    return this.lostCount === 0;
  }

  /** Replaces full lanterns by lamps, and returns their cells. */
  replaceFullLanterns(): readonly GameBoardGrid[] {
    const full = cells().filter(({ item }) => isLantern(item) && item.hadAchieved);
    return full.filter((grid) => {
      const { item } = grid;
      const lamp = isLantern(item) ? newItem(item.changeItemId) : undefined;
      if (!lamp) return false;
      trackEvent('bottle_point_finish', { bottle_id: item?.itemId ?? '' });
      grid.discardItem();
      grid.item = lamp;
      PlayerManager.sync();
      return true;
    });
  }

  protected override onPlayable(): void {
    const { record } = this;
    if (record && !record.lastSendTs) {
      this.pool.add(numbers.firstPoints());
      record.lastSendTs = TickManager.timestamp;
    }
    this.stopTimer();
    this.secondsUntilCheck = 0;
    this.timer = this.timerManager?.loopCall(1, 1, () => this.checkLight()) ?? 0;
  }

  /**
   * Called when play has ended. Removes the lanterns and lamps. The match stays in the save, so that its reward can
   * still be claimed.
   */
  protected override leaveRun(): readonly RewardItem[] {
    this.stopTimer();
    if (this.hasLight) this.putOut(LightEnd.Time);
    clearMarks('firefly');
    recycleItemLines([LANTERN_LINE_ID, LAMP_LINE_ID]);
    if (this.record) Object.assign(this.record, { hadGift: false, hadSendBottle: false });
    return [];
  }

  protected override get themeKey(): string {
    return `firefly_theme_changed${this.activity?.id}`;
  }

  /**
   * True if an item is still marked as a lit producer, or if the fireflies of the last lit producer were not sent to
   * the analytics yet.
   */
  private get hasLight(): boolean {
    return (this.record?.eventCatchCount ?? 0) > 0 || cells().some(({ item }) => item?.payload.hasFirefly);
  }

  private stopTimer(): void {
    this.timerManager?.cancel(this.timer);
    this.timer = 0;
  }

  private takeGuaranteedFirefly(record: FireflyData): boolean {
    if (record.hadGift || this.productions < PRODUCTIONS_UNTIL_GIFT) return false;
    record.hadGift = true;
    this.countFirefly(record);
    return true;
  }

  private drawFirefly(record: FireflyData, { payload }: ProduceItem): boolean {
    const isLit = this.isLit && payload.firefly?.inEvent === true;
    const chance = isLit ? LIT_CHANCE : this.pool.chance(numbers.chance(), numbers.pointsPerPercent());
    if (GameUtils.randomInt(0, 100) > chance * BoardFuncHelper.energyCostFactor(ResourceType.Power)) return false;
    this.pool.spend(1);
    if (isLit) {
      record.eventProduceCount++;
      record.eventCatchCount++;
    }
    this.countFirefly(record);
    if (isLit && !this.isLit) this.putOut(LightEnd.Empty);
    return true;
  }

  private countFirefly(record: FireflyData): void {
    const { canJoinMatch } = this;
    record.catchCount++;
    if (this.canJoinMatch !== canJoinMatch) this.eventManager?.dispatchEvent(EventName.FIREFLY_MATCH_VALID);
    // Sends a report for only 10 % of the fireflies, chosen at random. In test mode, sends one for each firefly.
    if (GameUtils.isTest() || Math.random() < 0.1) trackEvent('firefly_get', { pool_score: this.pool.points });
  }

  /**
   * Called every second. Ends the light of a producer when its time is over, and lights up a producer when this is due.
   */
  private checkLight(): void {
    if (!this.isPlayable) {
      this.stopTimer();
      return;
    }
    if (this.hasLight && !this.isLit) this.putOut(LightEnd.Time);
    if (--this.secondsUntilCheck > 0) return;
    // If the player is busy, the next check is after one second instead of one minute.
    if (this.isLightDue && !canOpenWindowNow()) return;
    this.secondsUntilCheck = CHECK_SECONDS;
    if (this.isLightDue) this.lightProducer();
  }

  private get isLightDue(): boolean {
    const now = TickManager.timestamp;
    const { lastEventTimes = 0 } = this.record ?? {};
    return (
      !this.isLit &&
      now > TickManager.loginTimestamp + numbers.pauseAfterLogin() &&
      now > lastEventTimes + numbers.pauseAfterLight() &&
      this.pool.points >= numbers.minLightPool() &&
      BoardController.curBoardType === BoardType.MAIN &&
      BoardController.isTabBoardViewTop()
    );
  }

  private lightProducer(): void {
    const { record } = this;
    const producers = cells().filter(canShine);
    const low = producers.filter(({ item }) => isNearlyEmpty(item));
    const prefersLow = low.length > 0 && GameUtils.randomInt(0, 100) < numbers.lowChance();
    const [grid] = pick(prefersLow ? low : producers);
    if (!record || !grid?.item) return;
    trackEvent('firefly_event_start', { pool_score: this.pool.points, item_type: prefersLow ? 2 : 1 });
    const now = TickManager.timestamp;
    grid.item.payload.firefly = Object.assign(new FireflyPayload(), { eventEndTime: now + numbers.lightTime() });
    Object.assign(record, { lastEventTimes: now, eventProduceCount: 0 });
    this.eventManager?.dispatchEvent(FireflyEventStartEvent, grid.vector);
  }

  private putOut(end: LightEnd): void {
    const { record } = this;
    clearMarks('firefly');
    trackEvent('firefly_event_end', {
      pool_score: this.pool.points,
      end_type: end,
      get_num: record?.eventCatchCount ?? 0,
    });
    if (record) record.eventCatchCount = 0;
    this.eventManager?.dispatchEvent(FireflyEventOverEvent);
  }
}

const lineOf = (itemId: string): string => MergeItemModel.getModelById(itemId)?.ownchain ?? '';

/** Cells of the main board with items that are not frozen. */
const cells = (): readonly GameBoardGrid[] =>
  getMainBoard()
    .flatMap(({ gameBoard }) => gameBoard.boardGrids)
    .filter(({ isItemValid, item }) => isItemValid && !item?.isFrozen);

const canShine = ({ isItemProduce, isItemDisappearProduce, item }: GameBoardGrid): boolean =>
  isItemProduce &&
  !isItemDisappearProduce &&
  (item?.itemConfig?.energyUse ?? 0) > 0 &&
  item?.itemConfig?.ownchain !== SEWING_BOX_LINE;

const isNearlyEmpty = (item: BaseItem | undefined): boolean =>
  item instanceof ProduceItem && item.produceCount >= 1 && item.produceCount <= numbers.lowStore();

activityRecord('fireflyData', () => new FireflyData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    fireflyData: FireflyData;
  }
}
