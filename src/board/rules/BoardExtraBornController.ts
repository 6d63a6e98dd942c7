/*
 * Counts productions for each table rule and collects the extra items and event data that go with
 * a production. Callbacks sit in two maps under numeric handles, and the class registers its own
 * rule check as one of them, so rules and live events take the same path through `tryExtraBorn()`.
 * Progress lives in two maps by rule id, a count and a randomly drawn target. `onInit()` fills
 * them from the preferences before `onGameStart()` adds the rule callback and the timer that
 * writes them back.
 */
import { ExtraBornRuleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';
import { GameUtils } from '#framework/utils/GameUtils';
import type { EnActivityType } from '#schema/pb';
import type { ExtraDrops } from '../boardMoments';
import { BornActivityType, ExtraBornType } from '../items/ItemDefine';
import type { ProduceItem } from '../items/ProduceItem';
import { BoardController } from '../registry/BoardController';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import type { BornActivityData, BornResult } from './BornResult';

export interface ExtraBornInfo {
  readonly itemIds: readonly string[];
  readonly type: ExtraBornType;
}

type ExtraBornEvent = (board: BoardType | undefined, result: BornResult) => ExtraBornInfo | undefined;
type ActivityDataEvent = (
  board: BoardType | undefined,
  producer: ProduceItem,
) => readonly BornActivityData[] | undefined;

const SAVE_INTERVAL_SECONDS = 60;

/**
 * Adds extra items to productions: some after a certain number of productions (table `ExtraBornRule`), others for live
 * events.
 */
@registerClass('BoardExtraBornController')
export class BoardExtraBornController extends BaseController implements ExtraDrops {
  static readonly ExtraBornTargetCountPrefKey = 'extra_born_target';
  static readonly ExtraBornProduceCountPrefKey = 'extra_born_produce';
  /**
   * Last handle given out. Both callback maps share this counter, so a handle is unique across
   * them, and the first one is 1.
   */
  private static _eventHandler = 0;
  private readonly extraBornEventMap = new Map<number, ExtraBornEvent>();
  private readonly bornActivityDataEventMap = new Map<number, ActivityDataEvent>();
  private readonly extraBornTargetCountMap = new Map<string, number>();
  private readonly extraBornProduceCountMap = new Map<string, number>();
  private loopScheduleHandler = 0;
  /**
   * Stays 0 until `onGameStart()`. No callback has the handle 0, so unregistering it earlier
   * removes nothing.
   */
  private extraBornEventHandler = 0;

  override onInit(): void {
    for (const rule of ExtraBornRuleModel.modelsArray) {
      const target = PrefUtils.getInt(this.getConfigTargetCountKey(rule.id));
      const count = PrefUtils.getInt(this.getConfigProduceCountKey(rule.id));
      // Progress resumes only while the saved count is below a positive target. A saved 5 of 12
      // goes on at 5, while 12 of 12 or a target of 0 starts at 0 with a new target.
      const isUnfinished = target > 0 && count < target;
      this.extraBornProduceCountMap.set(rule.id, isUnfinished ? count : 0);
      this.extraBornTargetCountMap.set(rule.id, target);
      const { most } = parseTarget(rule);
      // Also draws again when the table's maximum is now below the saved target. The count is
      // kept: with 25 of 30 saved and a maximum of 20, the next counted production reaches the new
      // target at once.
      if (!isUnfinished || (most > 0 && target > most)) this.resetConfigTargetCount(rule.id);
    }
  }

  override onGameStart(): void {
    this.loopScheduleHandler =
      Entry.getManager(TimerManager)?.loopCall(SAVE_INTERVAL_SECONDS, SAVE_INTERVAL_SECONDS, () =>
        this.saveExtraBornData(),
      ) ?? 0;
    this.extraBornEventHandler = this.registerExtraBornEvent(() => this.tryExtraBornWithRule());
  }

  override onDestroy(): void {
    this.unregisterExtraBornEvent(this.extraBornEventHandler);
    Entry.getManager(TimerManager)?.cancel(this.loopScheduleHandler);
  }

  registerExtraBornEvent(callback: ExtraBornEvent): number {
    this.extraBornEventMap.set(++BoardExtraBornController._eventHandler, callback);
    return BoardExtraBornController._eventHandler;
  }

  unregisterExtraBornEvent(handle: number): void {
    this.extraBornEventMap.delete(handle);
  }

  registerBornActivityDataEvent(callback: ActivityDataEvent): number {
    this.bornActivityDataEventMap.set(++BoardExtraBornController._eventHandler, callback);
    return BoardExtraBornController._eventHandler;
  }

  unregisterBornActivityDataEvent(handle: number): void {
    this.bornActivityDataEventMap.delete(handle);
  }

  /** Returns the extra items of a production. The callbacks of live events may also change `result`. */
  tryExtraBorn(result: BornResult): readonly ExtraBornInfo[] {
    // Runs every callback in order of registration, on a copy of the list, so a callback that
    // unregisters itself does not disturb this pass. Later callbacks see what earlier ones changed
    // in `result`.
    const infos = [...this.extraBornEventMap.values()].map((callback) =>
      callback(BoardController.curBoardType, result),
    );
    // Drops callbacks that returned nothing or an empty item list, which is the usual case for the
    // rule callback between two targets.
    return infos.flatMap((info) => (info?.itemIds.length ? [info] : []));
  }

  tryBornActivityData(producer: ProduceItem): readonly BornActivityData[] {
    return [...this.bornActivityDataEventMap.values()]
      .flatMap((callback) => callback(BoardController.curBoardType, producer) ?? [])
      .filter(({ type, count }) => type !== BornActivityType.NONE && count > 0);
  }

  /**
   * Has a side effect: each call counts as one production for the rules that are valid now. Call
   * it once per production.
   */
  tryExtraBornWithRule(): ExtraBornInfo {
    const due = ExtraBornRuleModel.modelsArray.filter(
      ({ id }) => this.extraBornValid(id) && this.addConfigProduceCount(id),
    );
    return { itemIds: due.map(({ id }) => this.getConfigExtraItemId(id)), type: ExtraBornType.NICE };
  }

  getConfigTargetCountKey(id: string): string {
    return `${BoardExtraBornController.ExtraBornTargetCountPrefKey}_${id}`;
  }

  getConfigProduceCountKey(id: string): string {
    return `${BoardExtraBornController.ExtraBornProduceCountPrefKey}_${id}`;
  }

  /**
   * A rule applies only on its own board and from its level on. Without player data the level
   * counts as 1. A rule without an activity needs no open event.
   */
  extraBornValid(id: string): boolean {
    const rule = ExtraBornRuleModel.getModelById(id);
    if (!rule || Number.parseInt(rule.board, 10) !== BoardController.curBoardType) return false;
    if ((PlayerManager.instance?.userData.playerData.level ?? 1) < rule.level) return false;
    return !rule.activity || isOpen(rule.activity);
  }

  /**
   * Counts a production for the rule `id`, or two if the double bet is on. Returns true if the rule gives its extra
   * item now.
   */
  addConfigProduceCount(id: string): boolean {
    const count = (this.extraBornProduceCountMap.get(id) ?? 0) + BoardFuncHelper.energyCostFactor();
    this.extraBornProduceCountMap.set(id, count);
    // With a target of 10 and a count of 9, a double bet makes 11, so the rule gives its item and
    // the next count starts at 1. One call gives at most one item per rule, however large the
    // remainder is.
    if (count < (this.extraBornTargetCountMap.get(id) ?? 0)) return false;
    this.resetConfigExtraBornData(id);
    return true;
  }

  getConfigExtraItemId(id: string): string {
    return parseTarget(ExtraBornRuleModel.getModelById(id)).itemId;
  }

  /**
   * Starts the next count of the rule `id`, usually at 0. If the last count was above its target, starts at the
   * difference.
   */
  resetConfigExtraBornData(id: string): void {
    if (!ExtraBornRuleModel.getModelById(id)) return;
    // Must be computed before the new target is drawn below, because the remainder belongs to the
    // old target.
    const left = (this.extraBornProduceCountMap.get(id) ?? 0) - (this.extraBornTargetCountMap.get(id) ?? 0);
    this.extraBornProduceCountMap.set(id, Math.max(0, left));
    this.resetConfigTargetCount(id);
  }

  resetConfigTargetCount(id: string): void {
    const { least, most } = parseTarget(ExtraBornRuleModel.getModelById(id));
    // The upper bound is `most + 1` so that `most` itself can be drawn.
    this.extraBornTargetCountMap.set(id, GameUtils.randomInt(least, most + 1));
  }

  /**
   * Writes target and count together, because `onInit()` judges the saved count against the saved
   * target. Rules that are not valid at this moment are skipped and keep their earlier saved
   * values.
   */
  saveExtraBornData(): void {
    for (const { id } of ExtraBornRuleModel.modelsArray.filter((rule) => this.extraBornValid(rule.id))) {
      const target = this.extraBornTargetCountMap.get(id) ?? 0;
      if (target > 0) PrefUtils.setInt(this.getConfigTargetCountKey(id), target);
      PrefUtils.setInt(this.getConfigProduceCountKey(id), this.extraBornProduceCountMap.get(id) ?? 0);
    }
  }

  /**
   * Changes only the maps; the preferences follow with the next save.
   */
  clearWithConfigId(id: string): void {
    this.resetConfigExtraBornData(id);
  }

  clearActivityExtraBornData(activityType: EnActivityType): void {
    for (const { id, activity } of ExtraBornRuleModel.modelsArray) {
      if (activity === activityType) this.resetConfigExtraBornData(id);
    }
    this.saveExtraBornData();
  }

  clearAll(): void {
    for (const { id } of ExtraBornRuleModel.modelsArray) this.resetConfigExtraBornData(id);
    this.saveExtraBornData();
  }
}

/**
 * Parses "<item>_<least>_<most>". The rule gives the item when its count reaches a random number from `least` to
 * `most`.
 */
function parseTarget(rule: ExtraBornRuleModel | undefined) {
  // For "abc_10_20" this gives item `abc`, least 10 and most 20. The item id must not contain an
  // underscore itself. Without a rule, both numbers are 0.
  const [itemId = '', least, most] = (rule?.targetItems ?? '').split('_');
  return { itemId, least: Number(least ?? 0), most: Number(most ?? 0) };
}

const isOpen = (type: EnActivityType): boolean => Entry.getManager('ActivityManager')?.isActivityOpen(type) ?? false;
