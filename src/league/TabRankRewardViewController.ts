import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { GetType } from '#data/enums/GetType';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { NetworkManager } from '#net/NetworkManager';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { FINAL_ERRORS } from '#rank/BaseRankAwardViewController';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnMid,
  NcReceiveActivityRankRewardSchema,
  NsReceiveActivityRankRewardSchema,
  type RewardItem,
  EnRankTitle as Title,
} from '#schema/pb';
import type { TabRankRewardView } from './TabRankRewardView';

/** A title that the player has won in the list of a province or city, or in the peak list (all stars ever won). */
export interface HonorItem {
  readonly titleType: Title;
  readonly rankID: number;
  /** Id of the province or city. 0 for the peak list. */
  readonly id: number;
  readonly score: number;
}

export type RankAwardOpening =
  | { readonly isProp: true; readonly record: GameRankSettleRecord }
  | { readonly isProp: false; readonly honors: readonly HonorItem[] };

/** The result of a claim. After "unanswered", the player can try again: there was no response, or a temporary error. */
type Outcome = 'granted' | 'refused' | 'unanswered';

/**
 * Shows the results of past weeks: first the chests, one after another, then the titles. If the server does not respond
 * to a claim, the same result is shown again at the next visit.
 */
@registerClass('TabRankRewardViewController')
export class TabRankRewardViewController extends BaseViewController<TabRankRewardView> {
  private records: readonly GameRankSettleRecord[] = [];
  private outcome: Outcome = 'unanswered';
  private claiming: Promise<void> | undefined;
  private settling: Promise<void> | undefined;

  get rankBalance(): readonly GameRankSettleRecord[] {
    return this.records;
  }

  set rankBalance(records: readonly GameRankSettleRecord[]) {
    // Keeps only the records that can be claimed: those with a chest or a title.
    this.records = records.filter((record) => record.sRecordId || honorOf(record));
    refreshRedDots(RedDotType.TabRankReward);
  }

  get HasUnclaimed(): boolean {
    return this.records.length > 0;
  }

  /**
   * Shows the unclaimed results. The rewards of the chests are animated from the world position `from`. Calls during
   * this time return the same promise.
   */
  settle(from: Point): Promise<void> {
    this.settling ??= this.showAll(from).finally(() => {
      this.settling = undefined;
    });
    return this.settling;
  }

  showRankAwardPanel(record: GameRankSettleRecord): Promise<Outcome> {
    return this.openAndWait({ isProp: true, record });
  }

  showRankHonorAwardPanel(honors: readonly HonorItem[]): Promise<Outcome> {
    return this.openAndWait({ isProp: false, honors });
  }

  /** Claims the visible chest, then closes the window. */
  onGoOnHandle(record: GameRankSettleRecord): Promise<void> {
    return this.claim(async () => {
      const { sRecordId } = record;
      if (!this.records.some((each) => each.sRecordId === sRecordId)) return 'refused';
      const activityType = EnActivityType.ACTIVITY_TYPE_NEW_RANK;
      const message = make(NcReceiveActivityRankRewardSchema, { sRecordId, activityType });
      const claim = await claimKnownReward(message, NsReceiveActivityRankRewardSchema, GetType.TabRankAward);
      const canRetry = claim.outcome === 'refused' && !FINAL_ERRORS.includes(claim.code);
      if (claim.outcome === 'unanswered' || canRetry) return 'unanswered';
      this.rankBalance = this.records.filter((each) => each.sRecordId !== sRecordId);
      return claim.outcome;
    });
  }

  handleHonors(): Promise<void> {
    return this.claim(async () => {
      const request = NetworkManager.session.POST(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE);
      const outcome = await request.sendAsync().then(
        (): Outcome => 'granted',
        (error: unknown): Outcome => {
          Logger.warn('The titles could not be claimed.', error);
          return request.response?.errorCode === undefined ? 'unanswered' : 'refused';
        },
      );
      if (outcome === 'unanswered') TipsManager.instance?.show('UI_internet_error');
      else this.rankBalance = this.records.filter(({ sRecordId }) => sRecordId);
      return outcome;
    });
  }

  private async showAll(from: Point): Promise<void> {
    for (const record of this.records.filter(({ sRecordId }) => sRecordId)) {
      const outcome = await this.showRankAwardPanel(record);
      if (outcome === 'unanswered') {
        TipsManager.instance?.show('fail_receice_rank_reward');
        return;
      }
      if (outcome === 'refused') continue;
      void Entry.getController('TabRankViewController')?.reportWeekSettle(record.rank, record.score);
      for (const reward of rewardsOf(record)) playGetRewardAnimation(reward, from);
      await delayPromise(0.3);
    }
    const titleRecords = this.records.filter(({ sRecordId }) => !sRecordId);
    const honors = titleRecords.flatMap((record) => honorOf(record) ?? []);
    if (honors.length && (await this.showRankHonorAwardPanel(honors)) === 'granted') reportHonors(honors);
  }

  private async openAndWait(opening: RankAwardOpening): Promise<Outcome> {
    this.outcome = 'unanswered';
    await showAndWait(this, opening);
    return this.outcome;
  }

  /** Runs a claim, then closes the window. Ignores further taps until then. */
  private claim(run: () => Promise<Outcome>): Promise<void> {
    this.claiming ??= run()
      .then((outcome) => {
        this.outcome = outcome;
      })
      .finally(() => {
        this.claiming = undefined;
        this.hideView();
      });
    return this.claiming;
  }
}

RedDotManager.setCondition(
  RedDotType.TabRankReward,
  () => Entry.getController('TabRankRewardViewController')?.HasUnclaimed ?? false,
);

export const rewardsOf = ({ propsId }: GameRankSettleRecord): readonly RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(propsId);

/**
 * Returns the title of a record, or undefined if the record is for a chest. For a title, `activityParam` has the form
 * "<type of title>_<id of region>".
 */
function honorOf({ activityParam = '', rank: rankID, score }: GameRankSettleRecord): HonorItem | undefined {
  const [titleType = 0, id = 0] = activityParam.split('_').map((text) => Number.parseInt(text, 10) || 0);
  return titleType === Title.RANK_TITLE_NONE ? undefined : { titleType, rankID, id, score };
}

function reportHonors(honors: readonly HonorItem[]): void {
  const page = Entry.getController('TabRankViewController');
  const of = (kind: Title) => honors.find(({ titleType }) => titleType === kind);
  const [peak, province, city] = [
    of(Title.RANK_TITLE_PEAK),
    of(Title.RANK_TITLE_REGION_PROVINCE),
    of(Title.RANK_TITLE_REGION_CITY),
  ];
  if (!page) return;
  if (peak) page.reportPeakSettle(peak.rankID, peak.score);
  if (!province) return;
  const { name = '', cities = [] } = page.regions.provinces.get(province.id) ?? {};
  if (cities.length)
    page.reportRegionSettle(province.rankID, name, city?.rankID ?? 0, page.regions.nameOfCity(page.CityId));
  else page.reportRegionSettle(province.rankID, name, -1, '-1');
}
