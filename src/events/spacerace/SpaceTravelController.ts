import { AutomaticPage } from '#activity/kit/AutomaticPage';
import type { SpaceStatus } from '#activity/match/races';
import { isInMainModule } from '#activity/popups/where';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserSpaceTravelDataModel } from '#data/parts/UserSpaceTravelDataModel';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { RaceController } from '../racing/RaceController';
import { Visit } from '../racing/RacePageController';
import type {} from './SpaceCompetitionViewController';
import type {} from './SpaceTravelGameOverViewController';

/** Presents between two planets. */
export const STAGE_GIFTS = 2;

/** The way from a finished stage to the next planet, as it lies behind the player in the save. */
export interface Journey {
  readonly from: string;
  readonly to: string;
  /** What was picked up just now, the last one nearest to the planet. */
  readonly gifts: readonly RewardItem[];
}

/** The rules of the space race: on the way from a finished stage to the next planet the ship picks up two presents. */
@controller('SpaceTravelController')
export class SpaceTravelController extends RaceController<UserSpaceTravelDataModel> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL;
  readonly events = {
    scored: EventName.SPACE_OBJECT_MERGE,
    placed: EventName.SPACE_RANK_CHANGE,
    changed: EventName.SPACE_TRAVEL_STATUS_UPDATE,
  };
  protected readonly getType = GetType.SpaceTravelStage;
  protected readonly redDot = RedDotType.SpaceTravel;
  /** For who is in the game when play ends; later the look back has its place among the other windows. */
  private readonly farewell = new AutomaticPage(
    () => this.isLookBackDue,
    () => Entry.getController('SpaceTravelGameOverViewController')?.showView(),
    { isNear: isInMainModule, waits: true },
  );

  get record(): UserSpaceTravelDataModel | undefined {
    return PlayerManager.instance?.userData.spaceTravelData;
  }

  get spaceStatus(): SpaceStatus {
    return this.status;
  }

  /** Until the player takes part in a race, the board turns to the theme at each start. */
  override get hasChangeTheme(): boolean {
    return Boolean(this.status);
  }

  override set hasChangeTheme(changed: boolean) {
    super.hasChangeTheme = changed;
  }

  /** Play is over, and whoever has raced has not looked back yet. */
  get isLookBackDue(): boolean {
    const page = Entry.getController('SpaceTravelGameOverViewController');
    return this.isActivityEnd && this.isJoinActivity() && page?.canShowGameOver() === true;
  }

  override onCurActivityOpenStatusChange(): void {
    this.farewell.openWhenIdle();
  }

  /** Presents of the finished stage that nobody has picked up. */
  hasStageRewardCount(): number {
    return this.isComplete && this.getNextStage() ? STAGE_GIFTS - (this.record?.stageGift ?? 0) : 0;
  }

  hasStageReward(): boolean {
    return this.hasStageRewardCount() > 0;
  }

  override hasRewardReceive(): boolean {
    return this.hasRankReward() || this.hasStageReward();
  }

  /** Picks up the presents that are left, all in one step. */
  getStageRewards(): readonly RewardItem[] {
    const { record } = this;
    const count = this.hasStageRewardCount();
    if (!record || !count) return [];
    const gifts = FunctionsUtils.convertConfigPropsToPbDatas(this.stage?.stageGift ?? '').slice(-count);
    FunctionsUtils.takePbRewards(gifts, this.getType);
    for (let taken = 0; taken < count; taken++) {
      record.getStageReward();
      this.track('match_travelgift_get');
    }
    PlayerManager.sync();
    return gifts;
  }

  /** Travels on to the next planet; not before the prize of the place is fetched. */
  travelOn(): Journey | undefined {
    const from = this.record?.currentStage ?? '';
    const gifts = this.hasRankReward() ? [] : this.getStageRewards();
    return this.checkNextStage() ? { from, to: this.record?.currentStage ?? '', gifts } : undefined;
  }

  /** It is also played where nothing is for sale. */
  protected override get needsShop(): boolean {
    return false;
  }

  protected override openPage(): void {
    Entry.getController('SpaceCompetitionViewController')?.visit(Visit.ByItself);
  }

  protected override settleStage(): readonly RewardItem[] {
    return this.getStageRewards();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SpaceTravelController: SpaceTravelController;
  }
}
