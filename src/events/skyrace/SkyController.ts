import { SpaceStatus } from '#activity/match/races';
import { showNotice } from '#activity/news/showNotice';
import { playerLevel } from '#activity/playerLevel';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { SkyTaskModel } from '#config/generated/models';
import { SkyTaskType, skyTaskAt, wishOf } from '#config/skyTaskAt';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { ResourceChange } from '#data/ResourceChange';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { RaceController } from '../racing/RaceController';
import { RaceOpenSource } from '../racing/RacePageController';
import { drawRainbow, RAINBOW_CAUGHT, RainbowClock, RainbowType } from './Rainbow';
import type {} from './SkyCompetitionViewController';
import { SkyData } from './SkyData';
import { Wish } from './Wish';

/** The player is reminded of a rainbow when it has at most this many seconds left. */
const REMINDER_SECONDS = 60;

/**
 * Rules of the balloon race. A rainbow can appear for a limited time. Finishing the race during this time gives an
 * extra reward. Finished races complete tasks in a notebook (`SkyTaskController`), which give meteor pieces for wishes
 * (`Wish`).
 */
@controller('SkyController')
export class SkyController extends RaceController<SkyData> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SKY;
  readonly events = {
    scoreChange: EventName.SKY_OBJECT_MERGE,
    placeChange: EventName.SKY_RANK_CHANGE,
    statusChange: EventName.SKY_TRAVEL_STATUS_UPDATE,
  };
  readonly wish = new Wish(() => this.record);
  protected readonly getType = GetType.SkyRainbow;
  protected readonly redDot = RedDotType.SkyMatch;
  private readonly clock = new RainbowClock();
  private tickTimer = 0;
  private hasReminded = false;

  get record(): SkyData | undefined {
    return PlayerManager.instance?.userData.activityData.skyData;
  }

  override get isParticipated(): boolean {
    return this.record?.isParticipated ?? false;
  }

  get meteorPieceCount(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.MeteorPiece) ?? 0;
  }

  /** True if a rainbow is visible, or if the player has finished the current race during a rainbow. */
  get inRainbowEvent(): boolean {
    const end = this.record?.rainbowEndTime ?? 0;
    if (this.status !== SpaceStatus.FIGHTING) return false;
    return this.isComplete ? end === RAINBOW_CAUGHT : end > TickManager.timestamp;
  }

  /** Seconds until the rainbow ends, or 0 if there is none. */
  get rainbowInterval(): number {
    return this.inRainbowEvent ? Math.max(0, (this.record?.rainbowEndTime ?? 0) - TickManager.timestamp) : 0;
  }

  hasRainbowReward(): boolean {
    return this.isComplete && this.inRainbowEvent && !this.record?.rainbowGift;
  }

  override hasRewardReceive(): boolean {
    return this.hasRankReward() || this.hasRainbowReward();
  }

  /** Grants the extra reward of the rainbow and returns it. Returns an empty list if there is none to claim. */
  claimRainbowReward(): readonly RewardItem[] {
    const { record } = this;
    if (!record || !this.hasRainbowReward()) return [];
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(this.stage?.rainbowGift ?? '');
    FunctionsUtils.takePbRewards(rewards, GetType.SkyRainbow);
    record.rainbowGift = true;
    record.rainbowRewardCount++;
    this.trackRainbow('rainbow_lose', { new_lose_type: 'get' });
    this.trackRainbow('rainbow_get');
    PlayerManager.sync();
    return rewards;
  }

  /** Resets the daily values for rainbows. */
  onDayChange(): void {
    if (this.isPlayable && this.record)
      Object.assign(this.record, { rainbowTriggerTimes: 0, rainbowEncourageTrigger: false });
  }

  /**
   * True if the player has opened the page in this event run, or has an unclaimed reward of a race. The page can then
   * be opened until the event disappears.
   */
  readonly until = (): boolean => this.isParticipated || this.hasRewardReceive();

  override onGameStart(): void {
    super.onGameStart();
    this.eventManager?.addListener(EventName.UP_RES, (change) => this.countPieces(change), this);
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.MeteorPiece];
  }

  protected override onPlayable(): void {
    super.onPlayable();
    this.tickTimer ||= this.timerManager?.loopCall(1, 1, () => this.tick()) ?? 0;
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.timerManager?.cancel(this.tickTimer);
    this.tickTimer = 0;
    return [...super.leaveRun(), ...this.settleWishes()];
  }

  protected override settleStage(): readonly RewardItem[] {
    return this.claimRainbowReward();
  }

  protected override openPage(): void {
    Entry.getController('SkyCompetitionViewController')?.openFrom(RaceOpenSource.ByItself);
  }

  protected override onLastPoint(): void {
    if (this.record && this.inRainbowEvent) this.record.rainbowEndTime = RAINBOW_CAUGHT;
  }

  /**
   * Counts all meteor pieces that the player receives in this event run. This number decides how far the page moves its
   * ground.
   */
  private countPieces({ resourceType, addValue }: ResourceChange): void {
    if (resourceType === ResourceType.MeteorPiece && addValue > 0 && this.record)
      this.record.meteorPieceGet += addValue;
  }

  /**
   * Grants the first star of a wish without a chosen star, and the first star of a new wish for each full set of meteor
   * pieces. The server grants only chosen stars.
   */
  private settleWishes(): readonly RewardItem[] {
    const bundles = [this.wish.endUnchosen()];
    const task = skyTaskAt(SkyTaskModel.modelsArray, SkyTaskType.WISH, 1);
    const piecesPerWish = task?.condition[0] ?? 0;
    while (task && piecesPerWish > 0 && this.spendPieces(piecesPerWish)) bundles.push(wishOf(task, playerLevel()));
    const rewards = bundles.flatMap((bundle) => FunctionsUtils.convertConfigPropsToPbDatas(bundle).slice(0, 1));
    FunctionsUtils.takePbRewards(rewards, GetType.SkyWish);
    return rewards;
  }

  private spendPieces(amount: number): boolean {
    const resources = PlayerManager.instance?.userResData;
    if (!resources || this.meteorPieceCount < amount) return false;
    return resources.minusResource(ResourceType.MeteorPiece, amount, UseType.ClearActivityData);
  }

  private tick(): void {
    const { record } = this;
    if (!record || this.status !== SpaceStatus.FIGHTING || this.isComplete || !this.isPlayable) return;
    if (this.inRainbowEvent) this.showReminder();
    else if (record.rainbowEndTime > 0) this.endRainbow();
    else if (this.clock.tick() && !record.matchRainbowTrigger && BoardController.isTabBoardViewTop()) this.tryRainbow();
  }

  private tryRainbow(): void {
    const { record } = this;
    const rainbow = drawRainbow(this);
    if (!record || !rainbow) return;
    const { type, seconds } = rainbow;
    // Prevents further rainbows in this race. Set with the second rainbow, so a race has two at most.
    record.matchRainbowTrigger = record.rainbowType !== RainbowType.NONE;
    record.rainbowTriggerTimes++;
    record.rainbowRookie ||= type === RainbowType.FIRST;
    record.rainbowEncourageTrigger ||= type === RainbowType.ENCOURAGE;
    Object.assign(record, { rainbowType: type, rainbowEndTime: TickManager.timestamp + Math.max(1, seconds) });
    this.hasReminded = false;
    this.trackRainbow('rainbow_show', { match_rank: this.place });
    this.eventManager?.dispatchEvent(EventName.SKY_RAINBOW_STATUS_CHANGE);
    PlayerManager.sync();
  }

  private showReminder(): void {
    if (this.hasReminded || this.rainbowInterval > REMINDER_SECONDS || !BoardController.isTabBoardViewTop()) return;
    this.hasReminded = true;
    showNotice({ textKey: 'sky_news_fades', picture: 'remote/-activity/-sky/news/textures/rainbow' });
  }

  private endRainbow(): void {
    const { record } = this;
    if (record) record.rainbowEndTime = 0;
    this.trackRainbow('rainbow_lose', { new_lose_type: 'auto' });
    this.eventManager?.dispatchEvent(EventName.SKY_RAINBOW_STATUS_CHANGE);
  }

  private trackRainbow(name: string, more: Readonly<Record<string, string | number>> = {}): void {
    const kind = RainbowType[this.record?.rainbowType ?? 0] ?? 'NONE';
    trackEvent(name, { ...more, mechanism_type: kind.toLowerCase(), match_stage: this.record?.currentStage ?? '' });
  }
}

activityRecord('skyData', () => new SkyData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    skyData: SkyData;
  }
}
