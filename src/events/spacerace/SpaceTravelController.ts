import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import type { SpaceStatus } from '#activity/match/races';
import { isInMainModule } from '#activity/playerLocation';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserSpaceTravelDataModel } from '#data/parts/UserSpaceTravelDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { RaceController } from '../racing/RaceController';
import { RaceOpenSource } from '../racing/RacePageController';
import type {} from './SpaceCompetitionViewController';
import type {} from './SpaceTravelGameOverViewController';

/** Number of gifts between two planets. */
export const STAGE_GIFTS = 2;

/** The way from a finished stage to the next planet. The gifts and the next stage are saved before the animation. */
export interface Journey {
  readonly from: string;
  readonly to: string;
  /** Gifts that were granted on this way. The last one is the closest to the next planet. */
  readonly gifts: readonly RewardItem[];
}

/** Rules of the space race. Between a finished stage and the next planet, the ship collects two gifts. */
@controller('SpaceTravelController')
export class SpaceTravelController extends RaceController<UserSpaceTravelDataModel> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL;
  readonly events = {
    scoreChange: EventName.SPACE_OBJECT_MERGE,
    placeChange: EventName.SPACE_RANK_CHANGE,
    statusChange: EventName.SPACE_TRAVEL_STATUS_UPDATE,
  };
  protected readonly getType = GetType.SpaceTravelStage;
  protected readonly redDot = RedDotType.SpaceTravel;
  /**
   * Opens the summary for a player who is in the game when play ends. At a later start of the game, it opens as the
   * automatic window "SpaceTravelGameOverTask".
   */
  private readonly automaticSummary = new AutomaticPage(
    () => this.isSummaryDue,
    () => Entry.getController('SpaceTravelGameOverViewController')?.showView(),
    { canOpenHere: isInMainModule, keepsWaiting: true },
  );

  get record(): UserSpaceTravelDataModel | undefined {
    return PlayerManager.instance?.userData.spaceTravelData;
  }

  get spaceStatus(): SpaceStatus {
    return this.status;
  }

  /**
   * True if the player has joined a race. Until then, each start of the game changes the board to the event's theme.
   */
  override get hasChangeTheme(): boolean {
    return Boolean(this.status);
  }

  override set hasChangeTheme(changed: boolean) {
    super.hasChangeTheme = changed;
  }

  /** True if play has ended, and the player has taken part but has not seen the summary yet. */
  get isSummaryDue(): boolean {
    const page = Entry.getController('SpaceTravelGameOverViewController');
    return this.isActivityEnd && this.isJoinActivity() && page?.canShowGameOver() === true;
  }

  override onCurActivityOpenStatusChange(): void {
    this.automaticSummary.openWhenIdle();
  }

  /** Returns the number of gifts of the finished stage that are not granted yet. */
  hasStageRewardCount(): number {
    return this.isComplete && this.getNextStage() ? STAGE_GIFTS - (this.record?.stageGift ?? 0) : 0;
  }

  hasStageReward(): boolean {
    return this.hasStageRewardCount() > 0;
  }

  override hasRewardReceive(): boolean {
    return this.hasRankReward() || this.hasStageReward();
  }

  /** Grants all remaining gifts of the finished stage at once, and returns them. */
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

  /** Grants the remaining gifts and moves to the next stage. Returns undefined if the player cannot move on yet. */
  goToNextPlanet(): Journey | undefined {
    const from = this.record?.currentStage ?? '';
    const gifts = this.hasRankReward() ? [] : this.getStageRewards();
    return this.checkNextStage() ? { from, to: this.record?.currentStage ?? '', gifts } : undefined;
  }

  /** The event is also played on platforms without payment. */
  protected override get needsShop(): boolean {
    return false;
  }

  protected override openPage(): void {
    Entry.getController('SpaceCompetitionViewController')?.openFrom(RaceOpenSource.ByItself);
  }

  protected override settleStage(): readonly RewardItem[] {
    return this.getStageRewards();
  }
}
