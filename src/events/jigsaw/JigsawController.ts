import type { RunEnd } from '#activity/Activity';
import { ActivityManager } from '#activity/ActivityManager';
import { BaseActivityController } from '#activity/BaseActivityController';
import { refundPurse } from '#activity/boughtTools';
import { showLater } from '#activity/paidAtLeaving';
import { WeightRandom } from '#board/rules/WeightRandom';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { registerRewardHandler } from '#common/rewards/rewardHandlers';
import { registerRecordCount } from '#common/rewards/serverRewards';
import { JigsawModel, PuzzleRuleModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { unsentPlay } from '#data/unsentPlay';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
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
import type { ShowOptions } from '#social/launch/AppRouter';
import { launchQuery } from '#social/launch/launchQuery';
import { JigsawData } from './JigsawData';
import { PieceGifts } from './PieceGifts';

/** The number of the piece that fits everywhere. */
export const UNIVERSAL_PIECE = 0;
/** What a whole picture pays. */
const PICTURE_REWARD_ID = '230198';
/** Not everybody asks in the second in which the event begins. */
const MAX_REQUEST_DELAY_SECONDS = 20;

/** A piece has found its place. */
export interface PlacedPiece {
  /** It was the last one: this is in the save already, and the next picture has begun. */
  readonly rewards?: readonly RewardItem[];
}

/**
 * The rules of the jigsaw: boxes from the main board hold pieces of a picture, and a whole picture pays and begins anew.
 * How likely each piece is, the server says.
 */
@controller('JigsawController')
export class JigsawController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_JIGSAW;
  private readonly odds = new WeightRandom();
  private runningRequest: Promise<void> | undefined;
  /** Pieces that go to friends, and come from them. */
  readonly gifts = new PieceGifts(this);

  get record(): JigsawData | undefined {
    return PlayerManager.instance?.userData.activityData.jigsawData;
  }

  override get playLevel(): number {
    return packNumber('eventLevel');
  }

  /** Pieces can still be placed after play. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  /** Of the picture. */
  get pieces(): readonly JigsawModel[] {
    return JigsawModel.modelsArray.filter(({ point }) => point !== UNIVERSAL_PIECE);
  }

  get placed(): readonly number[] {
    return this.record?.boards ?? [];
  }

  /** Some piece waits for its place. */
  get hasPlaceablePiece(): boolean {
    const blocks = this.record?.blocks ?? [];
    return blocks.some(
      ({ point = UNIVERSAL_PIECE, value = 0 }) =>
        point !== UNIVERSAL_PIECE && value > 0 && !this.placed.includes(point),
    );
  }

  /** Boxes can be opened: the odds are known. */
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
    const shown = (options?: ShowOptions) => this.getGiveJigsaw(true, options);
    this.eventManager?.addListener(EventName.ON_SHOW_CALL, shown, this);
    // The code may have come only after the row of counters has asked for the link.
    this.getGiveJigsaw(false);
  }

  protected override onPlayable(): void {
    this.timerManager?.delayCall(MAX_REQUEST_DELAY_SECONDS * Math.random(), () => void this.loadOdds());
  }

  /** Bought pieces wait until the player has begun the run that is open. Without one they come as energy. */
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

  /** What the server has counted. Pieces of other runs are worth nothing in this one. */
  setCount({ activityId, itemType: point, amount }: ChangeItem): void {
    if (!this.isRecordOfRun || activityId !== this.record?.activityId) return;
    this.setPieceCount(point, amount);
    this.notifyChange();
  }

  /** Opens a box from the board, and gives the piece that was in it. */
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

  /** Lays a piece into its place, or there the one that fits everywhere. Nothing when it cannot lie there. */
  place(point: number, piece = point): PlacedPiece | undefined {
    const { record } = this;
    if (!record || this.placed.includes(point) || !this.pieces.some((each) => each.point === point)) return undefined;
    if (!this.takePiece(piece)) return undefined;
    unsentPlay.recordAction();
    record.boards.push(point);
    this.report('puzzle_use', piece);
    const rewards = this.finishPicture();
    this.notifyChange();
    return rewards ? { rewards } : {};
  }

  /** Pays for a whole picture, and begins the next one. */
  finishPicture(): readonly RewardItem[] | undefined {
    const { record, pieces, placed } = this;
    if (!record || !pieces.length || !pieces.every(({ point }) => placed.includes(point))) return undefined;
    const rewards = this.pictureReward;
    FunctionsUtils.takePbRewards(rewards, GetType.Jigsaw);
    record.boards = [];
    PlayerManager.sync();
    trackEvent('puzzle_bonus');
    return rewards;
  }

  /** How likely each piece is. Asks until the server has said it. */
  loadOdds(): Promise<void> {
    if (!this.isPlayable || this.isReady) return Promise.resolve();
    this.runningRequest ??= this.requestOdds().finally(() => {
      this.runningRequest = undefined;
    });
    return this.runningRequest;
  }

  /** The game was opened, or shown again, by a link. */
  getGiveJigsaw(isShow: boolean, options?: ShowOptions): void {
    // Without a list of events nobody knows whether the run goes on; the link stays until then.
    if (ActivityManager.data) void this.gifts.openLink((isShow ? options?.query : launchQuery()) ?? {});
  }

  /** The odds of the table for this group of players. */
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
      Logger.warn('The odds of the jigsaw boxes did not come.', error);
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

  /** Everything of a run goes; each begins with one piece that fits everywhere. */
  private resetRun(activityId: string): readonly RewardItem[] {
    this.record?.startAfresh({ activityId });
    const paidBack = refundPurse(ResourceType.OmnipotentPuzzle);
    const gain = { getType: GetType.None, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.OmnipotentPuzzle, 1, gain);
    Entry.getController('BoardExtraBornController')?.clearActivityExtraBornData(this.activityType);
    this.odds.clear();
    return paidBack;
  }

  private notifyChange(change?: { readonly delayUpdate: true }): void {
    this.eventManager?.dispatchEvent(EventName.UPDATE_JIGSAW, change);
    refreshRedDots(RedDotType.Jigsaw);
  }
}

activityRecord('jigsawData', () => new JigsawData());

const rules = () => Entry.getController('JigsawController');
registerRewardHandler(EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE, {
  canTake: () => rules()?.canTake() ?? false,
  take: ({ amount }, getType) => rules()?.addJigsawRes(UNIVERSAL_PIECE, amount, getType),
});
registerRecordCount(EnActivityType.ACTIVITY_TYPE_JIGSAW, {
  take: (change) => rules()?.setCount(change),
  heldIn: ({ activityData }, { itemType }) =>
    activityData?.jigsawData?.blocks.find(({ point }) => point === itemType)?.value ?? 0,
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    jigsawData: JigsawData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    JigsawController: JigsawController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UPDATE_JIGSAW]: { readonly delayUpdate: true } | undefined;
  }
}
