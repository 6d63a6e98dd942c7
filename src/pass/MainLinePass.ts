import type { Activity } from '#activity/Activity';
import { Entry } from '#framework/Entry';
import type { EventParameters } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import type { PassCardData } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import type { PassReport } from './PassClaims';
import { TrackName } from './PassReward';

/** What opened the pass, for the statistics. */
export enum BpPassCardViewTriggerType {
  NONE = 0,
  CLICKICON = 1,
  CLICKFLOATING = 2,
  CLICKRECT = 3,
  /** Opened automatically after a new level. */
  POP = 4,
}

/** Level from which the player gets no more daily tasks. */
const LAST_LEVEL = 31;
const HELP_SEEN_KEY = 'mainLine_rule_activtiymain_bp_01';

const dailyTasks = () => Entry.getController('MainBPController');

/** Remembers on this device that the help window no longer opens automatically. */
export const rulesSeen = {
  get isSeen(): boolean {
    return !PrefUtils.getBool(HELP_SEEN_KEY, true);
  },
  mark(): void {
    PrefUtils.setBool(HELP_SEEN_KEY, false);
  },
};

/** The pass of the daily tasks. Its event run is not in the event calendar, but depends on when the player started. */
export abstract class MainLinePass extends BasePassCardViewController {
  override get activity(): Activity | undefined {
    return undefined;
  }

  override get runId(): string {
    return this.pass.run ?? '';
  }

  override get isOnline(): boolean {
    return dailyTasks()?.isOnline() ?? false;
  }

  override get isOpen(): boolean {
    return dailyTasks()?.isOpenCanPlay() ?? false;
  }

  override get isOver(): boolean {
    return dailyTasks()?.isEndShow() ?? false;
  }

  override isPast(): boolean {
    return dailyTasks()?.isOnline() === false;
  }

  override get endOpenTime(): number {
    return dailyTasks()?.taskDatas.endTime ?? 0;
  }

  override get targetLevel(): number {
    return dailyTasks()?.canPlayLevelLimit ?? super.targetLevel;
  }

  /** True if the help window must still open automatically. */
  override get firstOpen(): boolean {
    return BasePassCardViewController.forceTest || !rulesSeen.isSeen;
  }

  /** Always false, because this pass has no window for reaching 30 levels. */
  override get unLockMaxLevel(): boolean {
    return false;
  }

  /** Does nothing, because players don't join the daily tasks through their pass. */
  override tryParticipateIn(): void {}

  /** Seconds until the daily tasks end. Negative afterwards. */
  getOnlineTime(): number {
    return this.endOpenTime - TickManager.timestamp;
  }

  /** True if the last level is reached. The player then gets no more daily tasks. */
  override getFinishAll(): boolean {
    return this.reachedLevels >= LAST_LEVEL;
  }

  override getNotHasNextRewards(): boolean {
    return !this.isHasUnGeted() && this.reachedLevels >= this.showModels.length;
  }

  /**
   * Returns the record for a bought track. After the end of the daily tasks, returns undefined if only the first level
   * is reached or the record was deleted.
   */
  override recordForPurchase(payId: string, number: number): PassCardData | undefined {
    return this.isOnline || this.reachedLevels > 1 ? super.recordForPurchase(payId, number) : undefined;
  }

  protected override detailsOf(name: TrackName, report: PassReport): EventParameters {
    const common = {
      bp_level: this.reachedLevels,
      current_item_num: this.passCardValue,
      day: dailyTasks()?.calCurrentDays() ?? 0,
    };
    const isRemedy = (dailyTasks()?.RemedyFactory ?? 1) > 1;
    return {
      ...common,
      ...super.detailsOf(name, report),
      ...(name === TrackName.BpOpen && { task_type: isRemedy ? 2 : 1 }),
    };
  }
}

declare module '#framework/classes/Controllers' {
  interface Controllers {
    MainLineBpPassCardViewController: MainLinePass;
  }
}
