import { create } from '@bufbuild/protobuf';
import {
  MAX_POWER,
  RE_ONE_POWER_MINUTE,
  ResourceType,
  WEEKLYPASS_MAX_POWER,
  WEEKLYPASS_RE_ONE_POWER_MINUTE,
} from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { isWeeklyPassValid } from '../saveMoments';

/** The members of `UserResDataModel` that `PowerRecoverData` uses. */
export interface PowerStore {
  getResourceByType(type: ResourceType): number;
  /**
   * Called when energy was restored. `newCount` is the new amount. `periods` can be higher than the gain, because the
   * energy stops at its limit.
   */
  onPowerRecover(type: ResourceType, periods: number, newCount: number): void;
}

/** Restores one type of energy: one point in each period, up to the limit. */
export class PowerRecoverData {
  /**
   * Unix time in seconds at which the game has started to restore the next point of energy. 0 if it has not started.
   * While the energy is full, `countPower` sets this to the current time.
   */
  refreshTimestamp = 0;

  constructor(
    readonly resourceType: ResourceType,
    private readonly store: PowerStore,
  ) {}

  get powerCount(): number {
    return this.store.getResourceByType(this.resourceType);
  }

  get isWeeklyPassValid(): boolean {
    return this.resourceType === ResourceType.Power && isWeeklyPassValid.ask();
  }

  get powerLimit(): number {
    return this.isWeeklyPassValid ? WEEKLYPASS_MAX_POWER : MAX_POWER;
  }

  /** Seconds in which one point is restored. */
  get recoverOnePowerTime(): number {
    return 60 * (this.isWeeklyPassValid ? WEEKLYPASS_RE_ONE_POWER_MINUTE : RE_ONE_POWER_MINUTE);
  }

  /** Seconds until the next point. 0 if the energy is full. */
  get interval(): number {
    if (this.isFull()) return 0;
    return Math.max(0, this.recoverOnePowerTime - (TickManager.timestamp - this.refreshTimestamp));
  }

  isFull(): boolean {
    return this.powerCount >= this.powerLimit;
  }

  /**
   * Adds one point for each period that has passed, up to the limit. The rest of the time counts for the next point.
   */
  countPower(): void {
    const now = TickManager.timestamp;
    if (this.isFull()) {
      this.refreshTimestamp = now;
      return;
    }
    if (this.refreshTimestamp <= 0) {
      this.refreshTimestamp = now;
      return;
    }
    const elapsed = now - this.refreshTimestamp;
    const period = this.recoverOnePowerTime;
    const periods = Math.floor(elapsed / period);
    if (periods <= 0) return;
    const newCount = Math.min(this.powerCount + periods, this.powerLimit);
    this.refreshTimestamp = now - (elapsed % period);
    this.store.onPowerRecover(this.resourceType, periods, newCount);
    this.asyncPowerTime();
  }

  /** Call this after energy was spent. Starts to restore energy if this is needed and has not started yet. */
  trySetupRefreshTime(): void {
    if (!this.isFull() && this.refreshTimestamp === 0) this.refreshTimestamp = TickManager.timestamp;
  }

  /** If the energy is full, stops restoring it. Otherwise, starts to restore it if this has not started yet. */
  asyncPowerTime(): void {
    if (this.isFull()) this.refreshTimestamp = 0;
    else if (this.refreshTimestamp <= 0) this.refreshTimestamp = TickManager.timestamp;
  }

  /** Unix time in seconds at which the energy will be full. 0 if it is full now. */
  getFullPowerTime(): number {
    if (this.isFull()) return 0;
    const furtherPoints = Math.max(0, this.powerLimit - this.powerCount - 1);
    return TickManager.timestamp + this.interval + this.recoverOnePowerTime * furtherPoints;
  }

  serialization(): pb.PowerRecoverData {
    return create(pb.PowerRecoverDataSchema, { type: this.resourceType, refreshTime: this.refreshTimestamp });
  }

  deserialization(record: pb.PowerRecoverData): this {
    this.refreshTimestamp = record.refreshTime ?? 0;
    return this;
  }
}
