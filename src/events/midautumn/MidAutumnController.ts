import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { gridsWithTopItem, type MiniBoardRules } from '#activity/kit/board/miniBoard';
import { drawByWeight } from '#activity/kit/rules/drawByWeight';
import type { MiniBoardData } from '#board/data/MiniBoardData';
import { MiniBoardSize } from '#board/grid/BoardSizes';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { getFestivalItems, getFestivalLevel } from '#board/items/festivalItems';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { BornResult } from '#board/rules/BornResult';
import type { MergeResult } from '#board/rules/MergeResult';
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { MergeItemModel, MidAtumBonusModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { GameUtils } from '#framework/utils/GameUtils';
import { EnActivityType, EnRewardType, type RewardItem } from '#schema/pb';
import { Firecracker } from './Firecracker';
import { MidAutumnData } from './MidAutumnData';

/**
 * Item lines of useful items, such as magic wands and clocks. If such items are left on the mini board at the end, the
 * player gets them.
 */
const PROP_LINES: readonly string[] = ['20042', '20043'];
/** The random number of merges until the next item differs from the average by at most this number. */
const MERGE_COUNT_VARIATION = 4;

/**
 * Rules of the event with the mini board. Merges on the main board add items to a bag. The player merges these items on
 * the mini board, and hands in the top item for a reward.
 */
@controller('MidAutumnController')
export class MidAutumnController extends BaseActivityController implements MiniBoardRules {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_WHITE_DAT;
  readonly boardSize = MiniBoardSize;
  readonly firecracker = new Firecracker(() => this.record);
  private isEveryMergeCounted = false;

  get record(): MidAutumnData | undefined {
    return PlayerManager.instance?.userData.miniBoardData;
  }

  get boardData(): MiniBoardData | undefined {
    return this.record?.board;
  }

  /** ID of the highest item of the event's item line. */
  get topItemId(): string {
    return getFestivalItems().at(-1)?.id ?? '';
  }

  /** Highest level of the event's items on the mini board. Frozen items do not count. 0 if there is none. */
  get level(): number {
    const cells = this.record?.board.gameBoard.boardGrids ?? [];
    return Math.max(
      0,
      ...cells.map(({ item, isItemValid }) => (isItemValid && !item?.isFrozen ? getFestivalLevel(item?.itemId) : 0)),
    );
  }

  /** Reward for the next top item. */
  get nextRewards(): readonly RewardItem[] {
    const rows = MidAtumBonusModel.modelsArray;
    const row = rows[this.record?.getRewardCount ?? 0] ?? rows.at(-1);
    return FunctionsUtils.convertConfigPropsToPbDatas(String(row?.bonus ?? ''));
  }

  override get displayLevel(): number {
    return packNumber('festivalShowLevel');
  }

  override get playLevel(): number {
    return packNumber('festivalLevel');
  }

  override get isParticipated(): boolean {
    return this.record?.participatedIn ?? false;
  }

  /** True if the player has points in the pass. Pass and ranking can then be opened after play has ended. */
  get hasScore(): boolean {
    return (Entry.getController('NewYearPassCardViewController')?.passCardValue ?? 0) > 0;
  }

  /** True if the mini board still has rewards from this event run that are not granted. */
  get hasUnclaimedGifts(): boolean {
    return this.isRecordOfRun && this.record?.endRewarded === false && this.hasItemsToGrant;
  }

  /** Resets the record for a new event run, which starts with one item in the bag. */
  override clearOldActivityData(): void {
    const first = getFestivalItems()[0]?.id ?? '';
    this.record?.startAfresh({ activityId: String(this.activity?.id), nextItemId: first });
    this.record?.bag.addItem(first);
  }

  /** Counts a merge. After enough merges, adds an item to the bag and points to the pass. */
  countMerge({ nextItemId }: MergeResult, at: Point): void {
    const { record } = this;
    if (!record || !this.isCountedItem(nextItemId)) return;
    record.nextMergeCount = Math.max(0, record.nextMergeCount - 1);
    if (record.nextMergeCount > 0 && !this.isEveryMergeCounted) return;
    const wonItemId = record.nextItemId || (getFestivalItems()[0]?.id ?? '');
    record.bag.addItem(wonItemId);
    this.drawNextItem(record);
    trackEvent('mainboard_item_receive', {
      item_level: getFestivalLevel(wonItemId),
      merge_times: record.nextMergeCount,
    });
    // An item of level 1 gives one point, an item of level 2 gives two.
    const points = getFestivalLevel(wonItemId);
    Entry.getController('NewYearPassCardViewController')?.earn(points <= 2 ? points : 0, at);
  }

  /**
   * With double energy, a producer gives an item of a higher level, which saves the player a merge. So the item itself
   * counts as one merge towards the next item for the bag.
   */
  countProduction({ bornItem, producerId }: BornResult): void {
    const { record } = this;
    const isDouble =
      BoardFuncHelper.isDoubleBetEnable(ResourceType.Power) && BoardFuncHelper.doubleBetValidFor(producerId);
    if (record && isDouble && this.isCountedItem(bornItem?.itemId)) {
      record.nextMergeCount = Math.max(0, record.nextMergeCount - 1);
    }
  }

  /** For testers: toggles whether each merge adds an item to the bag. */
  addMiniBoardScore(): void {
    this.isEveryMergeCounted = !this.isEveryMergeCounted;
  }

  /**
   * Adds items that the player has received, for example as a reward, to the bag. Returns false if there is no save.
   */
  takeItem(itemId: string, count: number): boolean {
    this.record?.bag.addItem(itemId, count);
    this.dispatchBagChange();
    return this.record !== undefined;
  }

  /** Removes the next item from the bag and returns its ID, or undefined if the bag is empty. */
  takeNext(): string | undefined {
    const { bag } = this.record ?? {};
    const id = bag?.firstItemId;
    if (!id || !bag?.takeItemWithId(id)) return undefined;
    trackEvent('miniboard_bag_click', { item_id: id });
    this.dispatchBagChange();
    return id;
  }

  /** Dispatches the event that updates the bag in the order bar and on the page. */
  dispatchBagChange(): void {
    this.eventManager?.dispatchEvent(EventName.MID_AUTUMN_JOIN_BOARD);
  }

  /** Removes the top item from the board and grants its reward. Returns the reward. */
  handIn(grid: GameBoardGrid): readonly RewardItem[] {
    const { record, nextRewards } = this;
    if (!record || grid.item?.itemId !== this.topItemId) return [];
    grid.discardItem();
    FunctionsUtils.takePbRewards(nextRewards, GetType.MidAtumRankAward);
    record.getRewardCount++;
    this.firecracker.onCompleted();
    PlayerManager.sync();
    trackEvent('miniboard_gift_btn_click', { gift_id: record.getRewardCount });
    return nextRewards;
  }

  /**
   * After play has ended, hands in remaining top items and grants remaining gifts. Returns all rewards, or an empty
   * list if this was done before.
   */
  settle(): readonly RewardItem[] {
    const { record } = this;
    if (!record || record.endRewarded) return [];
    const rewards = gridsWithTopItem(record.board, this.topItemId).flatMap((grid) => this.handIn(grid));
    const { gifts } = this;
    record.endRewarded = true;
    FunctionsUtils.takePbRewards(gifts, GetType.Thanksgiving);
    PlayerManager.sync();
    return [...rewards, ...gifts];
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override leaveRun(): readonly RewardItem[] {
    return this.settle();
  }

  private get hasItemsToGrant(): boolean {
    return this.gifts.length > 0 || gridsWithTopItem(this.record?.board, this.topItemId).length > 0;
  }

  /** Items on the mini board that can be used on the main board, such as energy, boxes and props. */
  private get gifts(): readonly RewardItem[] {
    const counts = new Map<string, number>();
    for (const grid of this.record?.board.gameBoard.boardGrids ?? []) {
      const { itemId = '', itemConfig } = grid.item ?? {};
      const isGift = grid.isCardBox || grid.isResource || grid.isCustomBox;
      if (isGift || PROP_LINES.includes(itemConfig?.ownchain ?? '')) counts.set(itemId, (counts.get(itemId) ?? 0) + 1);
    }
    return [...counts].map(([id, count]) => createReward(EnRewardType.REWARD_TYPE_MERGE_ITEM, id, count));
  }

  /**
   * Returns true if a new item of this kind counts for the next item in the bag. Does not use `isPlayable`, because
   * merges also count on platforms without payment.
   */
  private isCountedItem(itemId: string | undefined): boolean {
    if (!this.isActivityOpen || !this.levelCanPlay) return false;
    const row = MergeItemModel.getModelById(itemId ?? '');
    return row !== undefined && (this.isEveryMergeCounted || row.butterflynum > 0);
  }

  /** Draws the next item for the bag, which is of level 1 or 2. Level 2 needs about twice as many merges. */
  private drawNextItem(record: MidAutumnData): void {
    const [first, second] = getFestivalItems();
    const merges = packNumber('lightMerges');
    const isBeforeFirstReward = record.getRewardCount === 0;
    const choices = [
      { item: first, weight: packNumber(isBeforeFirstReward ? 'lightFirst' : 'lightFirstLater'), merges },
      {
        item: second,
        weight: packNumber(isBeforeFirstReward ? 'lightSecond' : 'lightSecondLater'),
        merges: 2 * merges + 2,
      },
    ];
    const drawn = drawByWeight(choices, ({ weight }) => weight);
    if (!drawn?.item) return;
    record.nextItemId = drawn.item.id;
    record.nextMergeCount = drawn.merges - MERGE_COUNT_VARIATION + GameUtils.randomInt(2 * MERGE_COUNT_VARIATION + 1);
  }
}

saveModel('miniBoardData', () => new MidAutumnData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    miniBoardData: MidAutumnData;
  }
}
