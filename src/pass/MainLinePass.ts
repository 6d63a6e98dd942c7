import type { Activity } from '#activity/Activity';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';
import type { EventParameters } from '#framework/trackEvent';
import type { PassCardData } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import type { PassReport } from './PassClaims';
import { TrackName } from './PassReward';

/** What has opened the pass, for the reports. */
export enum BpPassCardViewTriggerType {
  NONE = 0,
  CLICKICON = 1,
  CLICKFLOATING = 2,
  CLICKRECT = 3,
  /** By itself, after a new level. */
  POP = 4,
}

/** The last level that asks for tasks. */
const LAST = 31;
const RULES = 'mainLine_rule_activtiymain_bp_01';

const run = () => Entry.getController('MainBPController');

/** The player has seen the page with the rules. */
export const rulesSeen = {
  get isSeen(): boolean {
    return !PrefUtils.getBool(RULES, true);
  },
  mark(): void {
    PrefUtils.setBool(RULES, false);
  },
};

/** The pass of the daily tasks: it lives as long as their run, which no live event stands behind. */
export abstract class MainLinePass extends BasePassCardViewController {
  override get activity(): Activity | undefined {
    return undefined;
  }

  override get runId(): string {
    return this.pass.run ?? '';
  }

  override get isOnline(): boolean {
    return run()?.isOnline() ?? false;
  }

  override get isOpen(): boolean {
    return run()?.isOpenCanPlay() ?? false;
  }

  override get isOver(): boolean {
    return run()?.isEndShow() ?? false;
  }

  override hasGone(): boolean {
    return run()?.isOnline() === false;
  }

  override get endOpenTime(): number {
    return run()?.taskDatas.endTime ?? 0;
  }

  override get targetLevel(): number {
    return run()?.canPlayLevelLimit ?? super.targetLevel;
  }

  /** Its rules are shown with the tour through its levels. */
  override get firstOpen(): boolean {
    return BasePassCardViewController.forceTest || !rulesSeen.isSeen;
  }

  /** The flowers of this one are not celebrated. */
  override get unLockMaxLevel(): boolean {
    return false;
  }

  /** Nobody ranks its players, and no orders wait for it. */
  override tryParticipateIn(): void {}

  /** Seconds of play that are left; none after the end. */
  getOnlineTime(): number {
    return this.endOpenTime - TickManager.timestamp;
  }

  /** Nothing is left to be earned. */
  override getFinishAll(): boolean {
    return this.reached >= LAST;
  }

  override getNotHasNextRewards(): boolean {
    return !this.isHasUnGeted() && this.reached >= this.showModels.length;
  }

  /** A run that was cleared away has left an empty record, for which nothing can be paid. */
  override recordForPurchase(payId: string, number: number): PassCardData | undefined {
    return this.isOnline || this.reached > 1 ? super.recordForPurchase(payId, number) : undefined;
  }

  protected override detailsOf(name: TrackName, report: PassReport): EventParameters {
    const common = { bp_level: this.reached, current_item_num: this.passCardValue, day: run()?.calCurrentDays() ?? 0 };
    const isRemedy = (run()?.RemedyFactory ?? 1) > 1;
    return {
      ...common,
      ...super.detailsOf(name, report),
      ...(name === TrackName.BpOpen && { task_type: isRemedy ? 2 : 1 }),
    };
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    MainLineBpPassCardViewController: MainLinePass;
  }
}
