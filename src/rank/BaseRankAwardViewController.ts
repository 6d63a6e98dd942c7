import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { showRewards } from '#common/rewards/showRewards';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { passes } from '#pass/passes';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcReceiveActivityRankRewardSchema, NsReceiveActivityRankRewardSchema } from '#schema/pb';
import type {} from '#shell/prompt/CommonViewController';
import type { BaseRankAwardView } from './BaseRankAwardView';
import { BaseRankViewController } from './BaseRankViewController';
import { type Ranking, type RankingSettings, rankings } from './rankings';

/** Errors after which the claim is not sent again, because the server's response would be the same. */
export const FINAL_ERRORS: readonly EnErrorCode[] = [EnErrorCode.CODE_GOT_REWARD, EnErrorCode.CODE_INVALID_REWARD];

/** Shows the rewards of ended rankings one after another, and claims them from the server. */
export abstract class BaseRankAwardViewController extends BaseViewController<BaseRankAwardView> {
  abstract readonly family: Ranking;
  /** The player's result in the ended ranking that the window shows. */
  record: GameRankSettleRecord | undefined;
  private readonly queue: GameRankSettleRecord[] = [];
  private readonly knownIds = new Set<string>();
  private claiming: Promise<void> | undefined;
  private hadNoResponse = false;
  private isGranted = false;
  private isPostponed = false;

  get ranking(): RankingSettings {
    return rankings[this.family];
  }

  get canShowView(): boolean {
    return this.queue.length > 0;
  }

  get rankBalance(): readonly GameRankSettleRecord[] {
    return this.queue;
  }

  /** Adds new records to the queue. Records that were added before are ignored. */
  set rankBalance(records: readonly GameRankSettleRecord[]) {
    for (const record of records) {
      if (!this.knownIds.has(record.sRecordId)) this.queue.push(record);
      this.knownIds.add(record.sRecordId);
    }
  }

  /**
   * Shows the player's results in ended rankings one after another. Stops if the player chooses to claim a reward
   * later.
   */
  async showRankAwards(): Promise<void> {
    for (let next = this.queue.shift(); next; next = this.queue.shift()) {
      this.record = next;
      this.isGranted = this.hadNoResponse = this.isPostponed = false;
      await showAndWait(this);
      await this.claiming;
      if (this.isGranted) await showRewards(convertConfigPropsToPbDatas(next.propsId));
      if (this.isPostponed) this.queue.length = 0;
    }
  }

  /** Claims the reward of the visible record. A second call during the claim returns the same promise. */
  onGoOnHandle(): Promise<void> {
    this.claiming ??= this.claim().finally(() => {
      this.claiming = undefined;
    });
    return this.claiming;
  }

  private async claim(): Promise<void> {
    const { record } = this;
    if (!record || this.isGranted) return;
    const message = make(NcReceiveActivityRankRewardSchema, { sRecordId: record.sRecordId });
    const claim = await claimKnownReward(message, NsReceiveActivityRankRewardSchema, this.ranking.awards.getType);
    if (claim.outcome === 'refused' && FINAL_ERRORS.includes(claim.code)) {
      // Shows an already granted reward only after a failed claim: the server may have granted the reward then, but the
      // response was lost.
      this.isGranted = this.hadNoResponse && claim.code === EnErrorCode.CODE_GOT_REWARD;
      this.hideView();
    } else if (claim.outcome === 'granted') {
      this.isGranted = true;
      this.report(record);
      this.hideView();
    } else {
      this.hadNoResponse = true;
      this.askToRetry();
    }
  }

  private askToRetry(): void {
    const postpone = (): void => {
      this.isPostponed = true;
      this.hideView();
    };
    const prompt = Entry.getController('CommonViewController');
    if (!prompt) postpone();
    prompt?.showView({
      tip: 'fail_receice_rank_reward',
      greenBtnText: 'rank_award_again',
      greenBtnCall: () => void this.onGoOnHandle(),
      isShowRedBtn: true,
      redBtnText: 'rank_award_later',
      redBtnCall: postpone,
      closeCall: postpone,
    });
  }

  private report({ rankType, rank, score }: GameRankSettleRecord): void {
    const lists = Entry.getControllerByName(`${this.family}RankViewController`, BaseRankViewController);
    const { awards, pass } = this.ranking;
    const { event, reportName } = passes[pass];
    const run = Entry.getManager('ActivityManager')?.getActivityByType(event);
    trackEvent(awards.report, {
      rank_type: rankType,
      team_id: lists?.groupNumber ?? 0,
      rank,
      score,
      activity_name: awards.reportsEventName ? (run?.activityName ?? '') : reportName,
    });
  }
}
