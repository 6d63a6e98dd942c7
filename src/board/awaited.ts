import type { MergeItemModel } from '#config/generated/models';
import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { LiveEvent, PlayedEvent } from '#framework/awaited';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { BaseBoardData } from './data/BaseBoardData';
import type { BaseBoardViewController } from './screen/BaseBoardViewController';
import type { BaseTabBarBoardViewController } from './screen/BaseTabBarBoardViewController';

/* What the board and the floors above it ask of features that are still to be written. */

/** The player's progress in one cup. */
export interface CupRecord {
  readonly cupId: string;
  readonly boardData: BaseBoardData;
  readonly unclaimedItemData: UnclaimedData;
  isCupTaken: boolean;
  /** The player wants to begin anew; the order bar does it. */
  readonly needCollect: boolean;
  /** Lines that are taken away then. */
  readonly resetChains: readonly string[];
  /** Seconds left to play it. */
  readonly interval: number;
}

interface CupSave {
  /** The cup whose module shows; "" in the main module. */
  curCupId: string;
  readonly currentCupData: CupRecord | undefined;
  getCupData(cupId: string): CupRecord | undefined;
  resetTakenCupIds(): void;
}

interface Cups extends LiveEvent {
  readonly userCupData: CupSave | undefined;
  readonly curCupData: CupRecord | undefined;
  /** The cup of the live event, which is being played while `inLimitCupActivity`. */
  readonly limitCupId: string;
  readonly inLimitCupActivity: boolean;
  /** The cup that the player has begun by himself, or "". */
  readonly doingLevelCupId: string;
  startCupActivity(cupId: string): void;
  getActivityName(cupId?: string): string;
  getCurCupItemConfigs(): readonly MergeItemModel[];
  getCurCupBoardBubbleBreakItemId(): string;
}

/** An event whose orders come in runs against the clock. */
export interface TimedEvent {
  readonly isActivityOnline: boolean;
  /** Waiting for the first run has begun. */
  readonly hasStarted: boolean;
  /** Orders were completed, and the run is over. */
  needSettle(): boolean;
  /** Counts them and pays for them in one step, then shows it; `seen` runs once the player has seen it, or never will. */
  settle(seen: () => void): void;
  /** A run is open. */
  inLoopTaskTime(): boolean;
  /** It is, on the board in front: nothing else may come up. */
  cantPopup(): boolean;
  /** There is time for one more run. */
  canOpenTask(): boolean;
  tryOpenTask(): void;
  /** Takes its orders back when no run is open. */
  checkTaskTimeout(): void;
}

interface ChefBoard extends BaseBoardViewController {
  /** Back to the main board, behind the chef's curtain. */
  toMainBoard(): void;
}

interface Fireflies extends PlayedEvent {
  readonly canJoinMatch: boolean;
  isFullBottleItem(itemId: string): boolean;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CupController: Cups;
    CupIntroViewController: BaseViewController;
    CupBoardViewController: BaseTabBarBoardViewController;
    ChefBoardViewController: ChefBoard;
    /** Opened with the id of a dish. */
    ChefDescViewController: BaseViewController;
    FireflyController: Fireflies;
  }
}

declare module '#data/UserDataModel' {
  interface AwaitedSaveModels {
    cupData: CupSave;
  }
}
