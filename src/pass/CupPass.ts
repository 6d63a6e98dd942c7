import type { VisitEnd } from '#activity/Activity';
import { i18nManager } from '#framework/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import type { PassCardData } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import type { PassStanding } from './PassProgress';
import { cupOf, type Goods } from './passes';
import { newRecord, recordsOfPasses } from './records';

/** A pass that belongs to cups: each has a record for good, and a bought track goes to the cup that it was bought for. */
export abstract class CupPass<V extends BaseView = BaseView> extends BasePassCardViewController<V> {
  /** The one that is played now, else the first one. */
  get cupId(): string {
    return this.look?.cup?.() ?? Object.keys(this.pass.cups ?? {})[0] ?? '';
  }

  override get trackCupId(): string {
    return this.cupId;
  }

  override get passCardData(): PassCardData {
    return this.recordOf(this.cupId);
  }

  override getPasscardDataByCupId(cupId?: string): PassCardData {
    return this.recordOf(cupId || this.cupId);
  }

  override get pointsId(): string {
    return this.cupId;
  }

  /** A cup can be played without a live event, for as long as it is the player's. */
  override get isOnline(): boolean {
    return this.look?.cup?.() !== undefined;
  }

  override get isOpen(): boolean {
    return this.isOnline;
  }

  override get isOver(): boolean {
    return false;
  }

  /** Records of cups stay for the next run of their cup. */
  override hasGone(): boolean {
    return false;
  }

  /** The event's cup alone is ranked. */
  override canVisit(until: VisitEnd): boolean {
    return this.activity?.activityParam === this.cupId && super.canVisit(until);
  }

  /** What was earned before the run does not count in it. */
  override get rankedPoints(): number {
    const { rankedRun, exp = 0, expBefore = 0 } = this.passCardData;
    return rankedRun && rankedRun === this.runId ? exp - expBefore : 0;
  }

  /** What comes after the last level is for the ranking alone. */
  override get passCardDisplayData(): PassStanding {
    const standing = super.passCardDisplayData;
    return { ...standing, currentExp: Math.min(standing.currentExp, standing.needExp) };
  }

  /** At its end no level is left to fill. */
  override get shownLevel(): string {
    return this.getFinishAll() ? i18nManager.getLabel('pass_top_level') : super.shownLevel;
  }

  /** Nobody joins a cup through its pass. */
  override tryParticipateIn(): void {}

  override recordForPurchase(payId: string): PassCardData | undefined {
    const cupId = cupOf(this.pass, payId);
    return cupId === undefined ? undefined : this.recordOf(cupId);
  }

  protected override goods(cupId?: string): Goods {
    return this.pass.cups?.[cupId || this.cupId] ?? {};
  }

  /** A run of the live event begins: its ranking counts from here on. */
  beginRun(cupId: string, run: string): void {
    const record = this.recordOf(cupId);
    if (record.rankedRun !== run) Object.assign(record, { rankedRun: run, expBefore: record.exp ?? 0 });
  }

  private recordOf(cupId: string): PassCardData {
    const known = recordsOfPasses().find((record) => record.cupId === cupId);
    if (known) return known;
    const record = Object.assign(newRecord(this.runId, this.activityType), { cupId });
    recordsOfPasses().push(record);
    return record;
  }
}
