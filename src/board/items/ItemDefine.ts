import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';

/** How an item lies in its cell. */
export enum ItemState {
  Normal = 0,
  /** In its box: only its wrapping shows. */
  Invisible = 1,
  /** Under ice: it shows, and merges only as a target. */
  Sealed = 2,
}

/** What a new item starts with. */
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

/** What dropping an item on a cell has done. */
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

/** What a tap asks for. */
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

/** What last changed the items of the board. */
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

/** A producer's cool-down grows with its first refills of a day, up to here. */
export const MAX_RECOVER_INCREASE_COUNT = 3;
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

declare module '#framework/EventPayloads' {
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
