import type { VisitEnd } from '#activity/Activity';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import type { PassCardData } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import type { PassStanding } from './PassProgress';
import { cupOf, type Goods } from './passes';
import { createRecord, notesOfPasses, recordsOfPasses } from './records';

/** A pass with a separate record for each cup. A bought track belongs to the cup for which it was bought. */
export abstract class CupPass<V extends BaseView = BaseView> extends BasePassCardViewController<V> {
  /** Id of the current cup, or of the first cup of this pass if none is played. */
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

  /** True while the player is in a cup, even if the event is not in the calendar. */
  override get isOnline(): boolean {
    return this.look?.cup?.() !== undefined;
  }

  override get isOpen(): boolean {
    return this.isOnline;
  }

  override get isOver(): boolean {
    return false;
  }

  /** Always false, because a cup continues in its next event run. */
  override isPast(): boolean {
    return false;
  }

  /** Returns false for all cups except that of the current event, because only this cup has a ranking. */
  override canVisit(until: VisitEnd): boolean {
    return this.activity?.activityParam === this.cupId && super.canVisit(until);
  }

  /** Points since the current event run began, because earlier points don't count in its ranking. */
  override get rankedPoints(): number {
    const { run, before = 0 } = notesOfPasses().rankedCups[this.cupId] ?? {};
    return run && run === this.runId ? this.passCardValue - before : 0;
  }

  /** Limits `currentExp` to `needExp`, because players can also earn points after the last level. */
  override get passCardDisplayData(): PassStanding {
    const standing = super.passCardDisplayData;
    return { ...standing, currentExp: Math.min(standing.currentExp, standing.needExp) };
  }

  /** Number of the next level, or a text if the last level is reached. */
  override get shownLevel(): string {
    return this.getFinishAll() ? i18nManager.getLabel('pass_top_level') : super.shownLevel;
  }

  /** Does nothing, because players don't join a cup through its pass. */
  override tryParticipateIn(): void {}

  override recordForPurchase(payId: string): PassCardData | undefined {
    const cupId = cupOf(this.pass, payId);
    return cupId === undefined ? undefined : this.recordOf(cupId);
  }

  protected override goods(cupId?: string): Goods {
    return this.pass.cups?.[cupId || this.cupId] ?? {};
  }

  /** Call this when a new event run begins. Its ranking counts only the points that the player earns from now on. */
  beginRun(cupId: string, run: string): void {
    const { rankedCups } = notesOfPasses();
    if (rankedCups[cupId]?.run !== run) rankedCups[cupId] = { run, before: this.recordOf(cupId).exp ?? 0 };
  }

  private recordOf(cupId: string): PassCardData {
    const known = recordsOfPasses().find((record) => record.cupId === cupId);
    if (known) return known;
    const record = Object.assign(createRecord(this.runId), { cupId });
    recordsOfPasses().push(record);
    return record;
  }
}
