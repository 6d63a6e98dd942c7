import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { BoardType } from '#framework/constants/BoardType';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseBoardViewController } from '../screen/BaseBoardViewController';
import type { BoardScreen } from './BoardController';

export interface EnergyShop {
  showView(): void;
  /** Offers energy. Called when a producer was tapped, but the player has too little energy. */
  tryTriggerPowerGift(): void;
}

/** What an event registers for its own board. */
export interface OtherBoard {
  screen(): BoardScreen | undefined;
  data(): BaseBoardData | undefined;
  received(): UnclaimedData | undefined;
  /**
   * The board's controller, if the board has its own window above the tabs. Not set if the board is a page of the tabs.
   */
  window?(): BaseBoardViewController | undefined;
  /** Counts a burst bubble. This count limits how many bubbles the player can open for free. */
  countBubble?(): void;
  /** True if the double bet is available for this board's own energy. */
  isDoubleBetOpen?(): boolean;
  energyShop?(): EnergyShop | undefined;
  /** Opens the window that shows how to make an item of this board. */
  explain?(itemId: string): void;
}

const boards = new Map<BoardType, OtherBoard>();

export const registerBoard = (type: BoardType, board: OtherBoard): void => void boards.set(type, board);

/** Returns what an event has registered for its board; undefined for all other boards, such as the main board. */
export const getOtherBoard = (type: BoardType | undefined): OtherBoard | undefined =>
  type === undefined ? undefined : boards.get(type);
