import type { Activity } from '#activity/Activity';
import type {} from '#activity/ActivityManager';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { ActivityRankRewardModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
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
import type { RankPageRequest } from './RankLists';
import { RankListsController } from './RankListsController';
import type { RankLook } from './RankLook';
import { type Ranking, type RankingSettings, rankings } from './rankings';
import { RankType, rewardRowsOf } from './rankRewards';

const PAGE_SIZE = 30;

/** The lists that give rewards, each with its type in the table "activityRankRewards". */
const REWARD_TYPES = new Map<List, RankType>([
  [List.RANK_TYPE_DAY, RankType.DAY_RANK],
  [List.RANK_TYPE_GROUP, RankType.GROUP_RANK],
]);

/**
 * The ranking of one event: its lists, the player's group, and the rewards. The server calculates the scores from the
 * players' saves. `registerRanking` creates a subclass for each event.
 */
export abstract class BaseRankViewController extends RankListsController<BaseRankView> {
  abstract readonly family: Ranking;
  abstract readonly look: RankLook;
  /** Number of groups from which the player can choose. 0 until it is loaded. */
  groupMax = 0;
  /** The player's group in each list, for the event run `runOfGroups`. */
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
    return new SeenInRun(this.look.rulesSeenKey, this.event);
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

  /** The saved data of this event run. undefined until the player has chosen a group. */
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

  /** The player's group, for reports. 0 if it is not loaded. */
  get groupNumber(): number {
    return this.getRankGroupData(List.RANK_TYPE_GROUP) ?? 0;
  }

  /** Loads the player's groups. Returns false if the request fails. */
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
      Logger.warn(`The player's group in event run ${activityId} could not be loaded.`, error);
      return false;
    }
  }

  async requestMaxSltGroup(): Promise<void> {
    const { activityId } = this.captureRun();
    const request = make(NcGetActivityRankGroupMaxSchema, { activityId });
    try {
      this.groupMax = (await askServer(request, NsGetActivityRankGroupMaxSchema)).groupMax;
    } catch (error) {
      Logger.warn(`The number of groups in event run ${activityId} could not be loaded.`, error);
    }
  }

  /**
   * Moves the player to the chosen group, which is possible once in each event run. Returns true if the player's group
   * is now final and known.
   */
  async requestChangeGroup(group: number): Promise<boolean> {
    const { activityId, groups } = this.captureRun();
    const request = make(NcSelectActivityRankGroupSchema, { activityId, group });
    let refusal: PromiseError | undefined;
    try {
      await requestGrant(request);
    } catch (error) {
      Logger.warn(`The server did not accept group ${group} in event run ${activityId}.`, error);
      refusal = PromiseError.from(error);
    }
    // The player has already chosen a group, for example with a request whose response was lost.
    if (refusal?.code === EnErrorCode.CODE_ACTIVITY_JOIN) {
      this.saveChoice(activityId);
      return this.requestRankGroup();
    }
    if (refusal) return false;
    this.saveChoice(activityId);
    groups.set(List.RANK_TYPE_GROUP, group);
    groups.set(List.RANK_TYPE_TOTAL, group);
    return true;
  }

  awardsOf(rankType: List, rank: number): readonly RewardItem[] {
    const listType = REWARD_TYPES.get(rankType);
    const rewardRow = listType && rewardRowsOf(ActivityRankRewardModel.modelsArray, this.event, listType)[rank - 1];
    return rewardRow ? convertConfigPropsToPbDatas(rewardRow.propsId) : [];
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

  /**
   * Returns the current event run and its groups. Call this before a request, because the next run may have begun when
   * the response arrives.
   */
  private captureRun() {
    return { groups: this.groupsOfRun, activityId: this.runId };
  }

  private saveChoice(activityId: string): void {
    const known = this.records.find((each) => each.activityId === activityId);
    if (known) known.hasSelectedGroup = true;
    else this.records.push(make(RankDataSchema, { activityId, hasSelectedGroup: true }));
    PlayerManager.sync();
  }

  protected requestPage(pageRequest: RankPageRequest): Promise<NsGetActivityRank> {
    // In a cup, the request also names the cup.
    const activityParam = this.pass?.passCardData.cupId;
    const cup = activityParam ? { activityType: this.event, activityParam } : {};
    const request = make(NcGetActivityRankSchema, {
      ...pageRequest,
      ...cup,
      activityId: this.runId,
      pageCount: PAGE_SIZE,
    });
    return askServer(request, NsGetActivityRankSchema);
  }
}
