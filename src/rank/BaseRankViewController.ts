import type { Activity } from '#activity/Activity';
import type {} from '#activity/ActivityManager';
import { SeenInRun } from '#activity/kit/SeenInRun';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { ActivityRankRewardModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { askServer, requestGrant } from '#net/askServer';
import { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { passes } from '#pass/passes';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type EnActivityType,
  EnRankType as List,
  NcGetActivityRankGroupMaxSchema,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  NcSelectActivityRankGroupSchema,
  type NsGetActivityRank,
  NsGetActivityRankGroupMaxSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  type RankData,
  RankDataSchema,
  type RewardItem,
} from '#schema/pb';
import type { BaseRankView } from './BaseRankView';
import { prizesOf, RankType } from './prizes';
import type { RankPageRequest } from './RankLists';
import { RankListsController } from './RankListsController';
import type { RankLook } from './RankLook';
import { type Ranking, type RankingSettings, rankings } from './rankings';

const PAGE_SIZE = 30;

/** Of which rows of the table the lists take their prizes; the list of everybody has none. */
const REWARD_TYPES = new Map<List, RankType>([
  [List.RANK_TYPE_DAY, RankType.DAY_RANK],
  [List.RANK_TYPE_GROUP, RankType.GROUP_RANK],
]);

/**
 * The ranking of one live event: its lists, the player's group, the prizes. The server counts the scores from the saves
 * it has; the game only asks. `registerRanking` makes one.
 */
export abstract class BaseRankViewController extends RankListsController<BaseRankView> {
  abstract readonly family: Ranking;
  abstract readonly look: RankLook;
  /** From how many groups the player can choose; 0 while this is not known. */
  groupMax = 0;
  /** The player's group by list, in one run. */
  private groups = new Map<List, number>();
  private runOfGroups = '';

  get ranking(): RankingSettings {
    return rankings[this.family];
  }

  get event(): EnActivityType {
    return passes[this.ranking.pass].event;
  }

  get pass(): BasePassCardViewController | undefined {
    return Entry.getControllerByName(`${this.ranking.pass}ViewController`, BasePassCardViewController);
  }

  get rulesSeen(): SeenInRun {
    return new SeenInRun(this.look.rulesSeen, this.event);
  }

  get rulePage(): BaseViewController | undefined {
    return Entry.getControllerByName(`${this.family}RankRuleViewController`, BaseViewController);
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.event);
  }

  get activityOpen(): boolean {
    return this.activity?.isOpenCanPlay() ?? false;
  }

  /** What the save knows of this run; there is nothing to know before a group was chosen. */
  get rankData(): RankData | undefined {
    const { runId } = this;
    return this.records.find(({ activityId }) => activityId === runId);
  }

  get hasSelectedGroup(): boolean {
    return this.rankData?.hasSelectedGroup ?? false;
  }

  override viewDidAppear(): void {
    const { pass } = this;
    const { opening } = this.look;
    if (!opening) return;
    const group = { current_item_num: pass?.passCardValue ?? 0, team_id: this.groupNumber };
    trackEvent(opening.report, { activity_name: pass?.pass.reportName ?? '', ...(opening.withGroup && group) });
  }

  getRankGroupData(rankType: List): number | undefined {
    return this.groupsOfRun.get(rankType);
  }

  /** For reports, which call an unknown group 0. */
  get groupNumber(): number {
    return this.getRankGroupData(List.RANK_TYPE_GROUP) ?? 0;
  }

  /** True when the player's groups are known now. */
  async requestRankGroup(): Promise<boolean> {
    const { activityId, groups } = this.captureRun();
    try {
      const request = make(NcGetActivityRankGroupSchema, { activityId });
      const found = await askServer(request, NsGetActivityRankGroupSchema);
      groups.set(List.RANK_TYPE_DAY, found.dayRankGroup);
      groups.set(List.RANK_TYPE_GROUP, found.groupRankGroup);
      groups.set(List.RANK_TYPE_TOTAL, found.groupRankGroup);
      return true;
    } catch (error) {
      Logger.warn(`The player's group in ${activityId} is not known.`, error);
      return false;
    }
  }

  async requestMaxSltGroup(): Promise<void> {
    const { activityId } = this.captureRun();
    const request = make(NcGetActivityRankGroupMaxSchema, { activityId });
    try {
      this.groupMax = (await askServer(request, NsGetActivityRankGroupMaxSchema)).groupMax;
    } catch (error) {
      Logger.warn(`The groups of ${activityId} could not be counted.`, error);
    }
  }

  /** The player's choice, once in a run. True when the server has accepted it. */
  async requestChangeGroup(group: number): Promise<boolean> {
    const { activityId, groups } = this.captureRun();
    const request = make(NcSelectActivityRankGroupSchema, { activityId, group });
    let refusal: PromiseError | undefined;
    try {
      await requestGrant(request);
    } catch (error) {
      Logger.warn(`Group ${group} of ${activityId} was not accepted.`, error);
      refusal = PromiseError.from(error);
    }
    // An earlier choice counts, whose answer was lost or whose save never arrived.
    if (!refusal || refusal.code === EnErrorCode.CODE_ACTIVITY_JOIN) this.saveChoice(activityId);
    if (refusal) return false;
    groups.set(List.RANK_TYPE_GROUP, group);
    groups.set(List.RANK_TYPE_TOTAL, group);
    return true;
  }

  /** What a place of a list wins. */
  awardsOf(rankType: List, rank: number): readonly RewardItem[] {
    const prizes = REWARD_TYPES.get(rankType);
    const prize = prizes && prizesOf(ActivityRankRewardModel.modelsArray, this.event, prizes)[rank - 1];
    return prize ? convertConfigPropsToPbDatas(prize.propsId) : [];
  }

  private get records(): RankData[] {
    return PlayerManager.instance?.userData.activityData.rankDatas ?? [];
  }

  private get groupsOfRun(): Map<List, number> {
    if (this.runOfGroups !== this.runId) {
      this.groups = new Map();
      this.groupMax = 0;
    }
    this.runOfGroups = this.runId;
    return this.groups;
  }

  /** An answer belongs to the run for which it was asked, also when another one has begun meanwhile. */
  private captureRun() {
    return { groups: this.groupsOfRun, activityId: this.runId };
  }

  private saveChoice(activityId: string): void {
    const known = this.records.find((each) => each.activityId === activityId);
    if (known) known.hasSelectedGroup = true;
    else this.records.push(make(RankDataSchema, { activityId, hasSelectedGroup: true }));
    PlayerManager.sync();
  }

  protected requestPage(wish: RankPageRequest): Promise<NsGetActivityRank> {
    // Each cup has lists of its own.
    const activityParam = this.pass?.passCardData.cupId;
    const cup = activityParam ? { activityType: this.event, activityParam } : {};
    const request = make(NcGetActivityRankSchema, { ...wish, ...cup, activityId: this.runId, pageCount: PAGE_SIZE });
    return askServer(request, NsGetActivityRankSchema);
  }
}
