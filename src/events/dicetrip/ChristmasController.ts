import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { EnActivityType } from '#schema/pb';
import { ChristmasData, ChristmasMatchStatus } from './ChristmasData';
import { Trip } from './Trip';

/** Snow becomes dice only while the player has fewer dice than this. */
const MAX_DICE = 10;
const SNOW_FOR_A_DIE = 30;
/** Each time the snow of this many orders was lost, a message tells the player. */
const LOSSES_PER_MESSAGE = 3;

/**
 * The rules of the dice trip. Orders give snow, and snow becomes dice. The player throws them in matches against three
 * other players.
 */
@controller('ChristmasController')
export class ChristmasController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_CHRISTMAS;
  readonly iceDiceLimitCount = MAX_DICE;
  readonly snowConvertToIceDiceRate = SNOW_FOR_A_DIE;
  readonly trip = new Trip(this);
  /**
   * Set to true when an order gives snow, so that the order bar shows the new dice only after the animation of the
   * snow.
   */
  isFromTaskAddDick = false;
  /** Number of dice that the last order has given. */
  taskAddDick = 0;
  private lostSnowCount = 0;
  private readonly board = new AutomaticPage(
    () => this.isPlayable && this.trip.state === 'playing',
    () => Entry.getController('MonopolyViewController')?.showView(0),
  );

  get record(): ChristmasData | undefined {
    return PlayerManager.instance?.userData.activityData.christmasData;
  }

  get christmasData(): ChristmasData | undefined {
    return this.record;
  }

  get iceDiceCount(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.IceDice) ?? 0;
  }

  get luckyDiceCount(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.LuckyDice) ?? 0;
  }

  hadIceDiceCountLimit(): boolean {
    return this.iceDiceCount >= MAX_DICE;
  }

  override get isParticipated(): boolean {
    return this.record?.isParticipated ?? false;
  }

  /** True if the player has won a reward in a match, but has not claimed it. */
  get hasUnclaimedGift(): boolean {
    return this.isRecordOfRun && this.trip.state === 'over';
  }

  /**
   * True after the end of play if the player has seen the invitation, but not the window about the end of the event.
   */
  needSettle(): boolean {
    return this.isActivityEnd && this.isRecordOfRun && this.isParticipated && !this.record?.hadSettle;
  }

  /**
   * True if the large button can show this event. After the end of play, only while `needSettle()` or
   * `hasUnclaimedGift` is true.
   */
  get showActivity(): boolean {
    return (
      this.levelCanShow && this.isActivityOnline && (!this.isActivityEnd || this.needSettle() || this.hasUnclaimedGift)
    );
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.IceDice, ResourceType.LuckyDice];
  }

  /** Resets the data for a new event run. Some of it is kept, such as the objects that move on the board. */
  override clearOldActivityData(): void {
    const { rankId = 0, eventDatas = [], buyedTimelimitPackageTime = 0 } = this.record ?? {};
    const activityId = String(this.activity?.id);
    this.record?.startAfresh({ activityId, rankId, eventDatas, buyedTimelimitPackageTime });
  }

  /** Adds the snow of an order. The snow is lost if the player already has `MAX_DICE` dice or more. */
  addSnow(snow: number): void {
    const { record } = this;
    if (!record || !this.isPlayable) return;
    this.taskAddDick = 0;
    const held = this.iceDiceCount;
    if (held) this.unlock();
    if (held >= MAX_DICE) {
      if (++this.lostSnowCount % LOSSES_PER_MESSAGE === 0) TipsManager.instance?.show('snowmax_tips');
      return;
    }
    const all = record.value + snow;
    const dice = Math.min(Math.floor(all / SNOW_FOR_A_DIE), MAX_DICE - held);
    record.value = all - dice * SNOW_FOR_A_DIE;
    this.taskAddDick = dice;
    if (!dice) return;
    this.unlock();
    const gain = { getType: GetType.SnowConvert, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.IceDice, dice, gain);
  }

  consumeNormalDice(): boolean {
    return PlayerManager.instance?.userResData.minusResource(ResourceType.IceDice, 1) ?? false;
  }

  consumeLuckyDice(): boolean {
    return PlayerManager.instance?.userResData.minusResource(ResourceType.LuckyDice, 1) ?? false;
  }

  /** Makes matches possible in this event run. */
  unlock(): void {
    if (!this.record || this.record.matchUnlocked) return;
    this.record.matchUnlocked = true;
    PlayerManager.sync();
  }

  /** Tries to open the board automatically at a moment when this does not interrupt the player. */
  openBoardWhenIdle(): void {
    this.board.openWhenIdle();
  }

  override onGameStart(): void {
    this.eventManager?.addListener(
      EventName.CHRISTMAS_STATE_CHANGE,
      (status) => status === ChristmasMatchStatus.MATCHING && this.openBoardWhenIdle(),
      this,
    );
    this.eventManager?.addListener(
      EventName.UP_RES,
      ({ resourceType }) => {
        if (resourceType === ResourceType.IceDice && this.iceDiceCount > 0) this.unlock();
      },
      this,
    );
  }

  protected override onPlayable(): void {
    this.trip.match.start();
  }

  protected override get themeKey(): string {
    return `christmas_theme_changed${this.activity?.id}`;
  }
}

activityRecord('christmasData', () => new ChristmasData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    christmasData: ChristmasData;
  }
}
