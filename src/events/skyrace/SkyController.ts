import { SpaceStatus } from '#activity/match/races';
import { showNotice } from '#activity/news/showNotice';
import { playerLevel } from '#activity/playerLevel';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { SkyTaskModel } from '#config/generated/models';
import { SkyTaskType, skyTaskAt, wishOf } from '#config/skyTaskAt';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import type { ResourceChange } from '#data/ResourceChange';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { RaceController } from '../racing/RaceController';
import { Visit } from '../racing/RacePageController';
import { CAUGHT, drawRainbow, RainbowClock, RainbowType } from './Rainbow';
import type {} from './SkyCompetitionViewController';
import { SkyData } from './SkyData';
import { Wish } from './Wish';

/** Seconds before its end in which a rainbow reminds of itself. */
const FADES = 60;

/**
 * The rules of the balloon race. While somebody flies a rainbow may rise for a while: who arrives under it gets a present
 * more. The races fill a notebook with meteor pieces (`SkyTaskController`), and these make wishes (`Wish`).
 */
@controller('SkyController')
export class SkyController extends RaceController<SkyData> {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_SKY;
  readonly events = {
    scored: EventName.SKY_OBJECT_MERGE,
    placed: EventName.SKY_RANK_CHANGE,
    changed: EventName.SKY_TRAVEL_STATUS_UPDATE,
  };
  readonly wish = new Wish(() => this.record);
  protected readonly getType = GetType.SkyRainbow;
  protected readonly redDot = RedDotType.SkyMatch;
  private readonly clock = new RainbowClock();
  private seconds = 0;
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

  /** A rainbow stands over the race, or the player has come in under it. */
  get inRainbowEvent(): boolean {
    const end = this.record?.rainbowEndTime ?? 0;
    if (this.status !== SpaceStatus.FIGHTING) return false;
    return this.isComplete ? end === CAUGHT : end > TickManager.timestamp;
  }

  /** Seconds. */
  get rainbowInterval(): number {
    return this.inRainbowEvent ? Math.max(0, (this.record?.rainbowEndTime ?? 0) - TickManager.timestamp) : 0;
  }

  hasRainbowReward(): boolean {
    return this.isComplete && this.inRainbowEvent && !this.record?.rainbowGift;
  }

  override hasRewardReceive(): boolean {
    return this.hasRankReward() || this.hasRainbowReward();
  }

  /** The present of the rainbow under which the race was finished. */
  takeRainbow(): readonly RewardItem[] {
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

  /** The rainbows of another day. */
  onDayChange(): void {
    if (this.isPlayable && this.record)
      Object.assign(this.record, { rainbowTriggerTimes: 0, rainbowEncourageTrigger: false });
  }

  /** Who was there may still look, take tasks and make wishes until the event has gone. */
  readonly until = (): boolean => this.isParticipated || this.hasRewardReceive();

  override onGameStart(): void {
    super.onGameStart();
    this.eventManager?.addListener(EventName.UP_RES, (change) => this.notePieces(change), this);
  }

  protected override get purses(): readonly ResourceType[] {
    return [ResourceType.MeteorPiece];
  }

  protected override onPlayable(): void {
    super.onPlayable();
    this.seconds ||= this.timerManager?.loopCall(1, 1, () => this.tick()) ?? 0;
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.timerManager?.cancel(this.seconds);
    this.seconds = 0;
    return [...super.leaveRun(), ...this.settleWishes()];
  }

  protected override settleStage(): readonly RewardItem[] {
    return this.takeRainbow();
  }

  protected override openPage(): void {
    Entry.getController('SkyCompetitionViewController')?.visit(Visit.ByItself);
  }

  protected override beforeFinish(): void {
    if (this.record && this.inRainbowEvent) this.record.rainbowEndTime = CAUGHT;
  }

  /** The ground of the page sinks with them. */
  private notePieces({ resourceType, addValue }: ResourceChange): void {
    if (resourceType === ResourceType.MeteorPiece && addValue > 0 && this.record)
      this.record.meteorPieceGet += addValue;
  }

  /** Also gives a star for each full set of pieces: some were bought in the last minute. */
  private settleWishes(): readonly RewardItem[] {
    const rewards = [...this.wish.settle()];
    const task = skyTaskAt(SkyTaskModel.modelsArray, SkyTaskType.WISH, 1);
    const wants = task?.condition[0] ?? 0;
    while (task && wants > 0 && this.spendPieces(wants)) {
      this.wish.open(wishOf(task, playerLevel()));
      rewards.push(...this.wish.settle());
    }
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
    if (this.inRainbowEvent) this.remind();
    else if (record.rainbowEndTime > 0) this.fade();
    else if (this.clock.tick() && !record.matchRainbowTrigger && BoardController.isTabBoardViewTop()) this.tryRainbow();
  }

  private tryRainbow(): void {
    const { record } = this;
    const rainbow = drawRainbow(this);
    if (!record || !rainbow) return;
    const { type, seconds } = rainbow;
    // A race has two at most.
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

  private remind(): void {
    if (this.hasReminded || this.rainbowInterval > FADES || !BoardController.isTabBoardViewTop()) return;
    this.hasReminded = true;
    showNotice({ words: 'sky_news_fades', picture: 'remote/-activity/-sky/news/textures/rainbow' });
  }

  private fade(): void {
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

declare module '#framework/Controllers' {
  interface Controllers {
    SkyController: SkyController;
  }
}
