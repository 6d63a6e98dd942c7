import { create } from '@bufbuild/protobuf';
import {
  MAX_POWER,
  RE_ONE_POWER_MINUTE,
  ResourceType,
  WEEKLYPASS_MAX_POWER,
  WEEKLYPASS_RE_ONE_POWER_MINUTE,
} from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';
import { isWeeklyPassValid } from '../saveMoments';

/** What a recovery record needs of the amounts that it refills. */
export interface PowerStore {
  getResourceByType(type: ResourceType): number;
  /** `periods` counts whole periods, also those that the limit cut off. */
  onPowerRecover(type: ResourceType, periods: number, newCount: number): void;
}

/** The recovery of one kind of energy: a point a period, up to the limit. The resource part owns one for each kind. */
export class PowerRecoverData {
  /** Start of the running period; 0 while none runs. A full store moves it along, so a spend starts a period at once. */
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

  /** In seconds. */
  get recoverOnePowerTime(): number {
    return 60 * (this.isWeeklyPassValid ? WEEKLYPASS_RE_ONE_POWER_MINUTE : RE_ONE_POWER_MINUTE);
  }

  /** Seconds until the next point; 0 when full. */
  get interval(): number {
    if (this.isFull()) return 0;
    return Math.max(0, this.recoverOnePowerTime - (TickManager.timestamp - this.refreshTimestamp));
  }

  isFull(): boolean {
    return this.powerCount >= this.powerLimit;
  }

  /** Credits the periods that have passed; the running one carries over. */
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

  /** After a spend: starts a period when none runs. */
  trySetupRefreshTime(): void {
    if (!this.isFull() && this.refreshTimestamp === 0) this.refreshTimestamp = TickManager.timestamp;
  }

  /** Puts the period in line with the amount. */
  asyncPowerTime(): void {
    if (this.isFull()) this.refreshTimestamp = 0;
    else if (this.refreshTimestamp <= 0) this.refreshTimestamp = TickManager.timestamp;
  }

  /** When the energy will be full; 0 when it is. */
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
