import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';

/** Whether an item is usable or still covered. */
export enum ItemState {
  Normal = 0,
  /** Under an opaque cover, such as a box. The player can't see which item it is. */
  Invisible = 1,
  /** Covered by ice. The player can see the item, and can merge it by dropping the same item on it. */
  Sealed = 2,
}

/** How a new item starts, for example under ice or with a full stock. */
export enum ItemInitialState {
  Normal = 0,
  FullRoundStore = 1,
  OneRoundStore = 2,
  EmptyStore = 3,
  Sealed = 4,
}

export enum ItemType {
  Merge = 0,
  TapProduce = 1,
  AutoProduce = 2,
  DisappearProduce = 3,
  Resource = 4,
  Activity = 5,
  BoxProduce = 6,
  Prop = 7,
  LegacyDisappearProduce = 8,
  CustomBox = 9,
  MainCardBox = 10,
  MatchCardBox = 11,
  Tool = 12,
  Machine = 13,
  Collect = 14,
  LegacyDisappearAutoProduce = 15,
  Consume = 16,
  LevelUpProduce = 17,
  ActivityResource = 18,
}

export enum ProduceItemState {
  Normal = 0,
  Cool = 1,
}

export enum BoxItemState {
  LockUp = 0,
  Unlocking = 1,
  Unlock = 2,
}

export enum PropItemType {
  Universal = 101,
  Scissor = 102,
  Booster = 103,
}

export enum ToolItemType {
  JUICER = 1001,
}

export enum MachineType {
  OVEN = 2001,
  JUICER = 2002,
}

export enum MachineState {
  NORMAL = 0,
  WORK = 1,
  DONE = 2,
}

/** What happens when an item is dropped on a cell. */
export enum DragResult {
  None = 0,
  Reset = 1,
  Switch = 2,
  Merge = 3,
  Universal = 4,
  Slice = 5,
  Boost = 6,
  Process = 7,
}

/** What a tap on a cell does. */
export enum TouchResult {
  None = 0,
  Select = 1,
  Born = 2,
  OpenChoose = 3,
  CardBox = 4,
  ConfirmUse = 5,
  Consume = 6,
}

export enum AutoMergeDetectResult {
  Failure = 0,
  Success = 1,
}

export enum BoardPutResult {
  Success = 0,
  FailureCauseFull = 1,
  NoSuitableBoardGrid = 2,
  PlaceInReceiveArea = 3,
  ItemLimitInBoard = 4,
  TargetGridIsFull = 5,
}

export enum BornActionResult {
  Failure = 0,
  Success = 1,
  EnergyNotEnough = 2,
  ItemNoStore = 3,
  BoardFull = 4,
  BoxIsUnlocking = 5,
  ActivityOffline = 6,
  ConfigNotFound = 7,
  CardLevelNotEnough = 8,
  BingoActivityOffline = 9,
  SeasonNotBegun = 10,
}

export enum ItemAnimation {
  NORMAL = 'normal',
  DEAL = 'deal',
  BORN = 'born',
  PRE_DEAL = 'pre_deal',
}

export enum ExtraBornType {
  NONE = '',
  NICE = 'extra_born',
  BLAST = 'extra_born_blast',
}

/** Why the items of a board have changed. */
export enum GridChangeSource {
  NONE = 0,
  SALE = 1,
  TAKE = 2,
  MERGE = 3,
  WAREHOUSE = 4,
  DISAPPEAR = 5,
  TOOL_DROP = 6,
}

export enum BornActivityType {
  NONE = 0,
  FIREFLY = 1,
}

export enum CollectItemType {
  NONE = 0,
  FIREFLY = 1,
}

/** Upper limit of `ProduceItem.recoverTimes`, so that the refill time doesn't grow further. */
export const MAX_RECOVER_INCREASE_COUNT = 3;
/** Seconds until an unused bubble bursts. */
export const BUBBLE_LIFETIME_SECONDS = 120;
/** Id of the item that an unused bubble leaves on the main board. */
export const BURST_BUBBLE_ITEM_ID = '10215';
export const TOP_OF_THE_MERGE_LINE_MARK = '0';

export const ItemAltasDirectory = 'remote/-merge/init/';
export const OtherItemAtlasDirectory = 'remote/-merge/other/';
export const SummerItemAltasDirectory = 'remote/-merge/summer/';
export const AutumnItemAltasDirectory = 'remote/-merge/autumn/';
export const YuanXiaoAltasDirectory = 'remote/-merge/yuanxiao/';
export const ChefItemAltasDirectory = 'remote/-merge/chef/';
export const ItemAltasName = 'icon_merge_items';

export const ItemFillStoreEvent = 'com.game.event.merge.itemfillstore';
export const BubbleBreakEvent = 'com.game.event.merge.bubblebreak';
export const RecycleItemEvent = 'com.game.event.merge.recycleitem';
export const CleanItemEvent = 'com.game.event.merge.cleanitem';
export const UpdateUnclaimedDisplayItem = 'com.game.event.unclaimed.update_unclaimed_display_item';
export const ButterFlyTypeChangedEvent = 'com.game.event.merge.butterflytypechanged';
export const ButterFlyBingeStatusEvent = 'com.game.event.merge.butterflybingestatus';
export const BalloonTypeChangedEvent = 'com.game.event.merge.balloontypechanged';
export const BalloonBingeComeEvent = 'com.game.event.merge.balloonbingecome';
export const BalloonBingeOverEvent = 'com.game.event.merge.balloonbingeover';
export const FireflyEventStartEvent = 'com.game.event.merge.fireflyeventstart';
export const FireflyEventOverEvent = 'com.game.event.merge.fireflyeventover';

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [ItemFillStoreEvent]: { readonly itemId: string };
    [BubbleBreakEvent]: { readonly id: string; readonly itemId: string };
    [ButterFlyTypeChangedEvent]: undefined;
    [ButterFlyBingeStatusEvent]: undefined;
    [BalloonTypeChangedEvent]: Point | undefined;
    [BalloonBingeComeEvent]: BoardType;
    [BalloonBingeOverEvent]: undefined;
    [FireflyEventStartEvent]: Point;
    [FireflyEventOverEvent]: undefined;
  }
}
