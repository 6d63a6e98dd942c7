import type { RunEnd } from '#activity/Activity';
import { ActivityManager } from '#activity/ActivityManager';
import { BaseActivityController } from '#activity/BaseActivityController';
import { refundTools } from '#activity/boughtTools';
import { showLater } from '#activity/paidAtLeaving';
import { WeightRandom } from '#board/rules/WeightRandom';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { registerRewardHandler } from '#common/rewards/rewardHandlers';
import { registerEventResource } from '#common/rewards/serverRewards';
import { JigsawModel, PuzzleRuleModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { unsentPlay } from '#data/sync/unsentPlay';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { askServer } from '#net/askServer';
import { make } from '#schema/codec';
import {
  type ChangeItem,
  EnActivityType,
  EnRewardType,
  JigsawBlockSchema,
  NcJigsawProbGroupSchema,
  NsJigsawProbGroupSchema,
  type RewardItem,
} from '#schema/pb';
import { JigsawData } from './JigsawData';
import { PieceGifts } from './PieceGifts';

/** Each piece has a number. This is the number of the universal piece, which can replace any other piece. */
export const UNIVERSAL_PIECE = 0;
/** ID of the reward bundle for a finished picture. */
const PICTURE_REWARD_ID = '230198';
/**
 * Maximum random delay before `onPlayable` requests the odds, so that fewer players send the request at the same time.
 */
const MAX_REQUEST_DELAY_SECONDS = 20;

/** Result of placing a piece. */
export interface PlacedPiece {
  /** Rewards of the finished picture, which are already granted. undefined if pieces are still missing. */
  readonly rewards?: readonly RewardItem[];
}

/** Rules of the jigsaw event. Boxes on the board contain pieces of a picture, and a finished picture gives a reward. */
@controller('JigsawController')
export class JigsawController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_JIGSAW;
  private readonly odds = new WeightRandom();
  private runningRequest: Promise<void> | undefined;
  /** Sends pieces to friends and receives them. */
  readonly gifts = new PieceGifts(this);

  get record(): JigsawData | undefined {
    return PlayerManager.instance?.userData.activityData.jigsawData;
  }

  override get playLevel(): number {
    return packNumber('eventLevel');
  }

  /** The record is kept until the event disappears, because pieces can still be placed after play has ended. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Table rows of all pieces of the picture, without the universal piece. */
  get pieces(): readonly JigsawModel[] {
    return JigsawModel.modelsArray.filter(({ point }) => point !== UNIVERSAL_PIECE);
  }

  get placedPieces(): readonly number[] {
    return this.record?.boards ?? [];
  }

  /** True if the player has a piece whose place is still empty. Universal pieces do not count. */
  get hasPlaceablePiece(): boolean {
    const blocks = this.record?.blocks ?? [];
    return blocks.some(
      ({ point = UNIVERSAL_PIECE, value = 0 }) =>
        point !== UNIVERSAL_PIECE && value > 0 && !this.placedPieces.includes(point),
    );
  }

  /** True if the game has loaded how likely each piece is. Until then, the player cannot open boxes. */
  get isReady(): boolean {
    return this.odds.count > 0;
  }

  get pictureReward(): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(PICTURE_REWARD_ID);
  }

  countOf(point: number): number {
    if (point === UNIVERSAL_PIECE)
      return PlayerManager.instance?.userResData.getResourceByType(ResourceType.OmnipotentPuzzle) ?? 0;
    return this.record?.blocks.find((block) => block.point === point)?.value ?? 0;
  }

  override clearOldActivityData(): void {
    showLater(this.resetRun(String(this.activity?.id)));
  }

  override leaveRun(): readonly RewardItem[] {
    return this.resetRun('');
  }

  override onGameStart(): void {
    this.eventManager?.addListener(EventName.ON_SHOW_CALL, () => this.getGiveJigsaw(), this);
    // The player may have opened the link of a gift before the code of this event was loaded.
    this.getGiveJigsaw();
  }

  /** Opens links that the player has opened before the server has listed the event. */
  override onCurActivityOpenStatusChange(): void {
    if (this.isPlayable) void this.gifts.openNewLinks();
  }

  protected override onPlayable(): void {
    this.timerManager?.delayCall(MAX_REQUEST_DELAY_SECONDS * Math.random(), () => void this.loadOdds());
  }

  /**
   * Returns true if universal pieces can be granted now. While the event is open, the player must be able to play it.
   */
  canTake(): boolean {
    return !this.isActivityOpen || (this.isPlayable && this.isRecordOfRun);
  }

  addJigsawRes(point: number, amount = 0, getType = GetType.UseProp): void {
    if (point === UNIVERSAL_PIECE) {
      const gain = { getType, price: 0, isNotShowAnimation: true };
      PlayerManager.instance?.userResData.addResource(ResourceType.OmnipotentPuzzle, amount, gain);
    } else this.setPieceCount(point, this.countOf(point) + amount);
    this.notifyChange({ delayUpdate: true });
  }

  /** Sets the number of unused pieces of a kind to a value from the server. Ignores values of other event runs. */
  setCount({ activityId, itemType: point, amount }: ChangeItem): void {
    if (!this.isRecordOfRun || activityId !== this.record?.activityId) return;
    this.setPieceCount(point, amount);
    this.notifyChange();
  }

  /** Opens a box from the board. Returns which piece was in it (its `point`). */
  openBox(): number {
    const { record } = this;
    const drawn = Number(this.odds.next()?.id ?? UNIVERSAL_PIECE);
    if (!record) return drawn;
    record.boxGetCount++;
    const point = record.boxGetCount >= packNumber('jigsawAnyPieceFrom') ? UNIVERSAL_PIECE : drawn;
    this.addJigsawRes(point, 1);
    if (point === UNIVERSAL_PIECE) record.boxGetCount = 0;
    PlayerManager.sync();
    this.report('puzzle_openbox', point);
    return point;
  }

  /**
   * Places a piece or a universal piece. Returns undefined if the place is not empty or the player has no such piece.
   */
  place(point: number, piece = point): PlacedPiece | undefined {
    const { record } = this;
    if (!record || this.placedPieces.includes(point) || !this.pieces.some((each) => each.point === point))
      return undefined;
    if (!this.takePiece(piece)) return undefined;
    unsentPlay.recordAction();
    record.boards.push(point);
    this.report('puzzle_use', piece);
    const rewards = this.finishPicture();
    this.notifyChange();
    return rewards ? { rewards } : {};
  }

  /**
   * If the picture is finished, removes all pieces from it, and grants and returns the reward. Returns undefined if
   * pieces are missing.
   */
  finishPicture(): readonly RewardItem[] | undefined {
    const { record, pieces, placedPieces } = this;
    if (!record || !pieces.length || !pieces.every(({ point }) => placedPieces.includes(point))) return undefined;
    const rewards = this.pictureReward;
    FunctionsUtils.takePbRewards(rewards, GetType.Jigsaw);
    record.boards = [];
    PlayerManager.sync();
    trackEvent('puzzle_bonus');
    return rewards;
  }

  /** Loads the odds of the pieces if the event can be played and they are not loaded yet. */
  loadOdds(): Promise<void> {
    if (!this.isPlayable || this.isReady) return Promise.resolve();
    this.runningRequest ??= this.requestOdds().finally(() => {
      this.runningRequest = undefined;
    });
    return this.runningRequest;
  }

  /** Opens the gifts in all links that the player has opened. */
  getGiveJigsaw(): void {
    // Without the list of events, it is unknown if the event run is still open, so the links are not opened.
    if (ActivityManager.data) void this.gifts.openLinks();
  }

  /** Sets the odds of the pieces to the values that the table has for this group of players. */
  setOddsGroup(group: number): void {
    const rule = PuzzleRuleModel.modelsArray.find((each) => each.group === group);
    this.odds.clear();
    for (const [point, weight] of (rule?.puzzleProbability ?? []).entries()) this.odds.addItem(point, weight);
  }

  report(event: string, point: number): void {
    const held = JigsawModel.modelsArray.map((row) => [`puzzle_${row.point}`, this.countOf(row.point)]);
    trackEvent(event, { puzzle_id: `puzzle_${point}`, ...(Object.fromEntries(held) as EventParameters) });
  }

  private async requestOdds(): Promise<void> {
    const message = make(NcJigsawProbGroupSchema, { activityId: Number(this.activity?.id ?? 0) });
    try {
      const { group } = await askServer(message, NsJigsawProbGroupSchema);
      this.setOddsGroup(group);
    } catch (error) {
      Logger.warn('The odds of the jigsaw boxes could not be loaded.', error);
    }
  }

  private takePiece(point: number): boolean {
    const resources = PlayerManager.instance?.userResData;
    if (point === UNIVERSAL_PIECE) return resources?.minusResource(ResourceType.OmnipotentPuzzle, 1) ?? false;
    const count = this.countOf(point);
    if (count < 1) return false;
    this.setPieceCount(point, count - 1);
    return true;
  }

  private setPieceCount(point: number, value: number): void {
    const blocks = this.record?.blocks;
    const block = blocks?.find((each) => each.point === point);
    if (block) block.value = value;
    else blocks?.push(make(JigsawBlockSchema, { point, value }));
  }

  /**
   * Resets the event, and grants one universal piece. Returns the energy that the player gets for bought pieces that
   * were not used.
   */
  private resetRun(activityId: string): readonly RewardItem[] {
    this.record?.startAfresh({ activityId });
    const refund = refundTools(ResourceType.OmnipotentPuzzle);
    const gain = { getType: GetType.None, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.OmnipotentPuzzle, 1, gain);
    Entry.getController('BoardExtraBornController')?.clearActivityExtraBornData(this.activityType);
    this.odds.clear();
    return refund;
  }

  private notifyChange(change?: { readonly delayUpdate: true }): void {
    this.eventManager?.dispatchEvent(EventName.UPDATE_JIGSAW, change);
    refreshRedDots(RedDotType.Jigsaw);
  }
}

activityRecord('jigsawData', () => new JigsawData());

const rules = () => Entry.getController('JigsawController');
registerRewardHandler(EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE, {
  canGrant: () => rules()?.canTake() ?? false,
  grant: ({ amount }, getType) => rules()?.addJigsawRes(UNIVERSAL_PIECE, amount, getType),
});
registerEventResource(EnActivityType.ACTIVITY_TYPE_JIGSAW, {
  applyChange: (change) => rules()?.setCount(change),
  amountIn: ({ activityData }, { itemType }) =>
    activityData?.jigsawData?.blocks.find(({ point }) => point === itemType)?.value ?? 0,
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    jigsawData: JigsawData;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UPDATE_JIGSAW]: { readonly delayUpdate: true } | undefined;
  }
}
