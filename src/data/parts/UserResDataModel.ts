/*
 * Holds the balances of all resources and carries each change to the parts that depend on it. A
 * gain or a payment first updates the balance, then informs the display through `UP_RES`, and
 * requests a save for important types. Gains of logged types also go to the operation log for the
 * server, while payments go out through `resourceSpent`, to which the code at the end of the file
 * attaches the daily tasks. Recovering energy types each have a `PowerRecoverData`, created on
 * demand, which works with this model. On loading, balances must be filled before rewards are
 * removed from them and recovery is restored.
 */
import { create } from '@bufbuild/protobuf';
import { packNumber, packs } from '#config/packNumber';
import type { Point } from '#engine/math';
import { EventName } from '#framework/constants/GameEnum';
import { MAX_POWER, type OrderType, PowerTypeList, ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { GetType } from '../enums/GetType';
import { TaskDetailType } from '../enums/TaskDetailType';
import type { ISerializationModel } from '../models/ISerializationModel';
import { resourceSpent } from '../saveMoments';
import { unsentPlay } from '../sync/unsentPlay';
import type { UserDataModel } from '../UserDataModel';
import { DecorateList, type DecorateReward } from './DecorateList';
import { DeliveredIds } from './DeliveredIds';
import { PowerRecoverData } from './PowerRecoverData';
import { reportGain, reportGainSoon } from './reportGain';
import { SaveNotes } from './SaveNotes';

/**
 * How a change is shown, reported and saved. `addResource` also accepts a bare `GetType` in place
 * of this object.
 */
export interface ResourceChangeOptions {
  readonly getType?: GetType;
  /** Start of the animation in world coordinates. `trageWorldPoint` is its end. */
  readonly startWorldPoint?: Point;
  readonly trageWorldPoint?: Point;
  readonly isNotShowAnimation?: boolean;
  /**
   * The balance changes anyway; `addResource` only skips its own save request, and the flag is
   * passed on to listeners of `UP_RES`.
   */
  readonly isNotSaveData?: boolean;
  readonly isRealNumber?: boolean;
  readonly price?: number;
}

const DAILY_DRAWS = 100_000;
/** Gains of these types are reported to the server. */
const LOGGED_TYPES = [ResourceType.Star, ResourceType.Diamond, ResourceType.Power];
/** Changes of these types are saved soon, unless `isNotSaveData` is set. */
const TYPES_SAVED_AT_ONCE = [ResourceType.Diamond, ResourceType.Exp, ResourceType.Rose];
/** Counters that increase each time the energy runs out. Some gift packs are offered because of them. */
const OUT_OF_ENERGY_COUNTERS = [
  'AllPowerEmptyNumber',
  'DayPowerEmptyNumber',
  'AllPowerEmpty',
  'DayPowerEmpty',
  'WeekPowerEmpty',
];

/**
 * Part 4 of the save: the amounts of energy, coins, diamonds and all other resources. Change them with `addResource`
 * and `minusResource`.
 */
export class UserResDataModel implements ISerializationModel<pb.UserResourceData> {
  buyPowerCount = 0;
  /** Unix time in seconds of the last daily reset. */
  loginTime = 0;
  /**
   * Unix time in seconds. The period still counts as running at exactly this second.
   */
  infinitePowerEndTime = 0;
  onlineDay = 0;
  freeGashapon = 0;
  maxGashapon = DAILY_DRAWS;
  gashaponNumber = 0;
  /** Number of rewarded videos that the player has skipped today. The player still gets their rewards. */
  dailyTaskMaxAdSkipNumber = 0;
  /**
   * Loading replaces this object, so read it from here each time instead of keeping a reference.
   */
  notes = new SaveNotes();
  private readonly decorates = new DecorateList();
  private readonly deliveredIds = new DeliveredIds();
  /**
   * A missing type differs from an amount of 0: a missing type receives its starting amount at the
   * first read, while 0 means that everything was spent.
   */
  private readonly amounts = new Map<ResourceType, number>();
  private readonly powerRecoverDatas = new Map<ResourceType, PowerRecoverData>();

  constructor(private readonly save: Pick<UserDataModel, 'playerData' | 'operationData' | 'requestSave'>) {}

  get hasInfinitePower(): boolean {
    return TickManager.timestamp <= this.infinitePowerEndTime;
  }

  get infiniteTime(): number {
    return this.hasInfinitePower ? this.infinitePowerEndTime - TickManager.timestamp : 0;
  }

  get defaultDiamondCount(): number {
    return packNumber('startingDiamonds');
  }

  get diamondBuyPoweCount(): number {
    return this.buyPowerCount;
  }

  /**
   * Returns the player's amount of a resource. If the save has no amount of this type yet, adds the starting amount
   * first.
   */
  getResourceByType(type: ResourceType): number {
    const held = this.amounts.get(type);
    if (held !== undefined) return held;
    const amount = this.startingAmount(type);
    this.amounts.set(type, amount);
    // The starting amount is logged once, because later reads find the stored balance and return
    // above.
    if (type === ResourceType.Power || type === ResourceType.Diamond) this.log(type, GetType.RookieSend, amount);
    return amount;
  }

  /** Sets an amount. Does not save, and triggers no event. */
  setResourceByType(type: ResourceType, amount: number): true {
    this.amounts.set(type, amount);
    return true;
  }

  /**
   * Adds the size of `amount` and ignores its sign, so a negative number is no way to take
   * something away; use `minusResource` for that. An amount of 0 has no effect at all, not even an
   * event.
   */
  addResource(type: ResourceType, amount: number, options: ResourceChangeOptions | GetType = {}): void {
    if (!amount) return;
    const change = typeof options === 'number' ? { getType: options } : options;
    const source = change.getType ?? GetType.None;
    const gain = Math.abs(amount);
    // The balance is passed as a function, so it is read when the report asks for it, and a report
    // made after this call includes the gain.
    reportGainSoon(type, amount, source, () => this.getResourceByType(type));
    // The first access to a type also adds its starting amount. If players start with 100 diamonds
    // and the first change is a gain of 5, the balance becomes 105 and the log receives 100 and 5
    // as separate entries.
    this.amounts.set(type, this.getResourceByType(type) + gain);
    this.log(type, source, gain);
    unsentPlay.recordAction();
    // Comes after the balance is stored, so listeners that read it see the new amount.
    this.refreshResource(type, gain, change);
    if (!change.isNotSaveData) this.saveIfImportant(type);
    if (type !== ResourceType.Star) return;
    // A running total of gained stars. Spending stars does not lower it.
    this.save.playerData.totalBornStar += gain;
    if (source === GetType.Task) dispatch(EventName.MAIN_BP_FINISH_TASK, { count: gain, type: TaskDetailType.STAR });
  }

  /**
   * Returns true if the amount was spent, or if there was nothing to pay. If the player has too little, returns false
   * and spends nothing.
   */
  minusResource(type: ResourceType, amount: number, useKind = UseType.None): boolean {
    const cost = Math.abs(amount);
    if (!cost) return true;
    // While unlimited energy runs, the payment succeeds but the balance stays the same, and
    // neither `UP_RES` nor `resourceSpent` is sent from here.
    if (type === ResourceType.Power && this.hasInfinitePower) return true;
    if (type === ResourceType.Diamond) trackEvent('UseGem', { gemuse_type: useKind, gem_amount: cost });
    const held = this.getResourceByType(type);
    if (held < cost) return false;
    this.amounts.set(type, held - cost);
    unsentPlay.recordAction();
    // The balance must be stored first, because the recovery record was given this model and can
    // read the amount from it. Types without a record are skipped.
    this.powerRecoverDatas.get(type)?.trySetupRefreshTime();
    // Smaller balances have already returned false, so this is true only if the payment takes the
    // last of the energy: 5 held and 5 paid leaves 0.
    if (type === ResourceType.Power && held <= cost) countEmptyEnergy();
    this.onMinusResource(type, cost);
    dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: -cost,
      isNotShowAnimation: true,
      animationPoint: { x: 0, y: 0 },
    });
    this.saveIfImportant(type);
    return true;
  }

  onMinusResource(type: ResourceType, amount: number): void {
    if (amount) resourceSpent.emit(type, Math.abs(amount));
  }

  /** Shows a gain that is already in the save. */
  refreshResource(type: ResourceType, amount: number, options: ResourceChangeOptions = {}): void {
    dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: amount,
      isNotShowAnimation: options.isNotShowAnimation ?? false,
      animationPoint: options.startWorldPoint,
      targetWorldPoint: options.trageWorldPoint,
      isNotSaveData: options.isNotSaveData,
      isRealNumber: options.isRealNumber,
      getType: options.getType,
    });
  }

  /**
   * Starts unlimited energy or extends a running period. With 300 seconds left, another 600 give
   * 900, so no time is lost. The event is sent only when a period starts, not when one is
   * extended.
   */
  triggerInfinitePower(seconds: number): void {
    trackEvent('UnlimitedStart', { time: seconds });
    if (this.hasInfinitePower) {
      this.infinitePowerEndTime += seconds;
    } else {
      if (seconds <= 0) return;
      this.infinitePowerEndTime = TickManager.timestamp + seconds;
      dispatch(EventName.TRIGGER_INFINITE_POWER);
    }
    this.save.requestSave();
  }

  /** Returns the ids of deliveries of this type that the player has received. */
  getOrderIdsByType(type: OrderType): string[] {
    return this.deliveredIds.of(type);
  }

  addOrderId(type: OrderType, id: string): void {
    this.deliveredIds.add(type, id);
  }

  deleteOrderId(type: OrderType, id: string): void {
    this.deliveredIds.clean(type, (held) => held === id);
  }

  getHasOrderId(type: OrderType, id: string): boolean {
    return this.deliveredIds.has(type, id);
  }

  cleanOrderIds(type: OrderType, isObsolete?: (id: string) => boolean): void {
    // Without a condition nothing is removed, so leaving out the argument does not empty the list.
    if (isObsolete) this.deliveredIds.clean(type, isObsolete);
  }

  addDecorate(reward: DecorateReward): void {
    this.decorates.add(reward);
  }

  getDecorateDatas(type: pb.EnDecorateType): pb.DecorateData[] {
    return this.decorates.ofType(type);
  }

  ownedDecorateIds(type: pb.EnDecorateType): readonly string[] {
    return this.decorates.ownedIds(type);
  }

  getPowerRecoverData(type: ResourceType): PowerRecoverData {
    // The new record is stored at once, so all callers share one record per type and its timing is
    // not split.
    const data = this.powerRecoverDatas.get(type) ?? new PowerRecoverData(type, this);
    this.powerRecoverDatas.set(type, data);
    return data;
  }

  getFullPowerTime(): number {
    return this.getPowerRecoverData(ResourceType.Power).getFullPowerTime();
  }

  /**
   * Corrects the start of the current energy period if the clock was set back: a start in the future is moved to now.
   */
  setCountTime(): void {
    const power = this.getPowerRecoverData(ResourceType.Power);
    power.refreshTimestamp -= Math.max(0, power.interval - power.recoverOnePowerTime);
  }

  addDiamondBuyPoweCount(): void {
    this.buyPowerCount += 1;
  }

  /**
   * Called with the result of a recovery. `newCount` is the complete new balance and replaces the
   * old one, while `periods` is the gain that is logged and shown.
   */
  onPowerRecover(type: ResourceType, periods: number, newCount: number): void {
    this.log(type, GetType.Recover, periods);
    this.amounts.set(type, newCount);
    dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: periods,
      isNotShowAnimation: true,
      forceUpdate: true,
    });
    // Energy is not among the types saved at once, so its recovery requests no save here.
    this.saveIfImportant(type);
  }

  /**
   * Reports a gain without changing the balance.
   */
  trackResEvent(type: ResourceType, amount: number, options: ResourceChangeOptions): void {
    reportGain(type, amount, options.getType ?? GetType.None, () => this.getResourceByType(type));
  }

  trackRes(): void {
    trackEvent('source_update', Object.fromEntries([...this.amounts].map(([type, amount]) => [`res_${type}`, amount])));
  }

  serialization(): pb.UserResourceData {
    // Must run before `notes.write()` below, so that the notes stored with the order data match
    // the balances of this save.
    this.notes.copyClaimedResources(this.amounts);
    return create(pb.UserResourceDataSchema, {
      resMap: [...this.amounts].filter(([type]) => isKnown(type)).map(([type, value]) => ({ type, value })),
      powerRecoverDatas: PowerTypeList.map((type) => this.getPowerRecoverData(type).serialization()),
      powerBeginResetTimeS: 0,
      buyPowerCount: this.buyPowerCount,
      loginTime: this.loginTime,
      infinitePowerEndTime: this.infinitePowerEndTime,
      onlineDay: this.onlineDay,
      decorateList: [...this.decorates.all],
      freeGashapon: this.freeGashapon,
      maxGashapon: this.maxGashapon,
      gashaponNumber: this.gashaponNumber,
      dailyTaskMaxSkipAd: this.dailyTaskMaxAdSkipNumber,
      orderData: this.deliveredIds.serialization(this.notes.write()),
    });
  }

  /**
   * Without a message, everything keeps its current value. Otherwise the stored data replaces the
   * balances, and types that the save does not list get their starting amount at the next read.
   */
  deserialization(message: pb.UserResourceData | undefined): this {
    if (!message) return this;
    this.buyPowerCount = message.buyPowerCount ?? 0;
    this.loginTime = message.loginTime ?? 0;
    this.infinitePowerEndTime = message.infinitePowerEndTime ?? 0;
    this.onlineDay = message.onlineDay ?? 0;
    this.decorates.load(message.decorateList);
    this.freeGashapon = message.freeGashapon ?? 0;
    this.maxGashapon = message.maxGashapon ?? DAILY_DRAWS;
    this.gashaponNumber = message.gashaponNumber ?? 0;
    this.dailyTaskMaxAdSkipNumber = message.dailyTaskMaxSkipAd ?? 0;
    this.deliveredIds.deserialization(message.orderData);
    this.notes = SaveNotes.read(message.orderData?.sendId ?? []);
    this.amounts.clear();
    for (const { type = 0, value } of message.resMap) {
      // Only a missing value is filled in. A stored 0 stays 0, so a player who spent everything
      // gets nothing back.
      if (isKnown(type)) this.amounts.set(type, value ?? this.amountOfOldSaves(type));
    }
    // Works on the loaded balances, so it needs both the notes from above and the filled map.
    this.notes.removeAddedRewards(this.amounts);
    this.loadRecovery(message);
    return this;
  }

  private loadRecovery(message: pb.UserResourceData): void {
    for (const record of message.powerRecoverDatas) {
      if (PowerTypeList.includes(record.type ?? 0)) this.getPowerRecoverData(record.type ?? 0).deserialization(record);
    }
    const power = this.getPowerRecoverData(ResourceType.Power);
    const oldResetTime = message.powerBeginResetTimeS ?? 0;
    // The old start time is used only if the energy record has none, so it cannot overwrite newer
    // timing.
    if (oldResetTime > 0 && power.refreshTimestamp === 0) power.refreshTimestamp = oldResetTime;
  }

  /**
   * For energy types this is the limit of the recovery record, so a new player starts with full
   * energy. Other types except diamonds start at 0.
   */
  private startingAmount(type: ResourceType): number {
    if (type === ResourceType.Diamond) return this.defaultDiamondCount;
    return PowerTypeList.includes(type) ? this.getPowerRecoverData(type).powerLimit : 0;
  }

  /** Returns the amount to use if an old save lists a resource without an amount. */
  private amountOfOldSaves(type: ResourceType): number {
    if (type === ResourceType.Diamond) return packs.startingDiamonds[1];
    return PowerTypeList.includes(type) ? MAX_POWER : 0;
  }

  private log(type: ResourceType, source: GetType, change: number): void {
    if (LOGGED_TYPES.includes(type)) this.save.operationData.appendResourceChange(type, source, change);
  }

  private saveIfImportant(type: ResourceType): void {
    if (TYPES_SAVED_AT_ONCE.includes(type)) this.save.requestSave();
  }
}

/**
 * Numeric enums also map each value back to its name, so a number without a name is a type that
 * this program does not know. Such entries are left out on loading and saving.
 */
const isKnown = (type: number): boolean => ResourceType[type] !== undefined;

function countEmptyEnergy(): void {
  // These counters live in the local preferences, not in this part of the save.
  for (const key of OUT_OF_ENERGY_COUNTERS) PrefUtils.setInt(key, PrefUtils.getInt(key) + 1);
}

/** Reports spent energy and diamonds to the daily tasks of the main pass. */
resourceSpent.attach('main_bp_finish_task', (type, count) => {
  if (type === ResourceType.Power) dispatch(EventName.MAIN_BP_FINISH_TASK, { count, type: TaskDetailType.POWER });
  if (type === ResourceType.Diamond) dispatch(EventName.MAIN_BP_FINISH_TASK, { count, type: TaskDetailType.DIAMOND });
});
