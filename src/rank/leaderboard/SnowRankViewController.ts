import type { Activity } from '#activity/Activity';
import type {} from '#activity/ActivityManager';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { captureTouch } from '#framework/views/WindowRequests';
import { askServer } from '#net/askServer';
import { RequestList } from '#net/RequestList';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { make } from '#schema/codec';
import {
  type EnActivityType,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  type NsGetActivityRank,
  type NsGetActivityRankGroup,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
} from '#schema/pb';
import type { RankPageRequest } from '../RankLists';
import { RankListsController } from '../RankListsController';
import { PassRankSkin } from './PassRankSkin';
import type { SnowRankView } from './SnowRankView';

const NO_GROUP = make(NsGetActivityRankGroupSchema);

/**
 * Opens the leaderboard of a pass. Its lists rank players by the points of a day, by all points, and by the level of
 * the pass.
 */
@registerClass('SnowRankViewController')
export class SnowRankViewController extends RankListsController<SnowRankView> {
  curOpenActivityType: EnActivityType | undefined;
  skin: PassRankSkin | undefined;
  private readonly groups = new Map<string, NsGetActivityRankGroup>();

  get pass(): BasePassCardViewController | undefined {
    const type = this.curOpenActivityType;
    if (type === undefined) return undefined;
    return Entry.getController('PassCardController')?.getPassControllerByActivityType(type);
  }

  get activity(): Activity | undefined {
    return this.pass?.activity;
  }

  /** The player's groups in the selected pass. All numbers are 0 until they are loaded. */
  get rankGroupData(): NsGetActivityRankGroup {
    return this.groups.get(this.runId) ?? NO_GROUP;
  }

  /** Loads the player's ranking groups for each pass that is open now. */
  override onGameStart(): void {
    RequestList.instance.addRequest(() => void this.requestAllGroups());
  }

  override viewDidAppear(): void {
    const { pass, rankGroupData } = this;
    trackEvent('bp_rank_open', {
      activity_name: pass?.pass.reportName ?? '',
      group_belong: `${rankGroupData.totalRankGroup}_${rankGroupData.totalRankSubgroup}`,
      current_item_num: pass?.passCardValue ?? 0,
    });
  }

  /** Opens the leaderboard of a pass, if it has one. */
  async tryShowRankView(activityType: EnActivityType): Promise<void> {
    const continueTouch = captureTouch();
    if (await this.setPassRankData(activityType)) continueTouch(() => this.showView({ activityType }));
  }

  /** Selects a pass and loads its skin. Resolves to true if the skin of this pass is now loaded. */
  async setPassRankData(activityType: EnActivityType): Promise<boolean> {
    if (this.curOpenActivityType !== activityType) this.clearRankData();
    this.curOpenActivityType = activityType;
    if (this.skin?.settings.activityType === activityType) return true;
    const skin = this.pass && (await PassRankSkin.load(activityType));
    // Releases this copy of the skin if the player has selected another pass during the loading, or if another call has
    // loaded the same skin.
    if (activityType !== this.curOpenActivityType || this.skin?.settings.activityType === activityType) {
      skin?.unLoadAtlas();
      return activityType === this.curOpenActivityType;
    }
    this.releaseSkin();
    this.skin = skin;
    return skin !== undefined;
  }

  releaseSkin(): void {
    this.skin?.unLoadAtlas();
    this.skin = undefined;
  }

  /**
   * Loads the player's groups in the ranking of the pass `activityType`, which need not be the selected pass. Resolves
   * to false if this fails.
   */
  async requestRankGroup(activityType: EnActivityType): Promise<boolean> {
    const activity = Entry.getManager('ActivityManager')?.getActivityByType(activityType);
    if (!activity) return false;
    const activityId = String(activity.id);
    try {
      const request = make(NcGetActivityRankGroupSchema, { activityId });
      this.groups.set(activityId, await askServer(request, NsGetActivityRankGroupSchema));
      return true;
    } catch (error) {
      Logger.info(`The groups of event run ${activityId} could not be loaded.`, error);
      return false;
    }
  }

  /** Stores the player's garden after the server has accepted the choice. */
  setGarden(garden: Pick<NsGetActivityRankGroup, 'totalRankGroup' | 'totalRankSubgroup'>): void {
    this.groups.set(this.runId, { ...this.rankGroupData, ...garden });
  }

  /** Requests the first places of the list. The server decides how many it returns. */
  protected requestPage({ rankType, rankDay }: RankPageRequest): Promise<NsGetActivityRank> {
    const request = make(NcGetActivityRankSchema, { activityId: this.runId, rankType, rankDay });
    return askServer(request, NsGetActivityRankSchema);
  }

  private async requestAllGroups(): Promise<void> {
    const passRecords = PlayerManager.instance?.userData.passCardData.passCardDatas ?? [];
    for (const { activityId } of [...passRecords]) {
      const activity = Entry.getManager('ActivityManager')?.getActivityById(activityId ?? '');
      if (activity?.isOpenCanPlay()) await this.requestRankGroup(activity.type);
    }
  }
}
