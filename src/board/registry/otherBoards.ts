import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { BoardType } from '#framework/BoardType';
import type { BaseBoardData } from '../data/BaseBoardData';
import type { BaseBoardViewController } from '../screen/BaseBoardViewController';
import type { BoardScreen } from './BoardController';

export interface EnergyShop {
  showView(): void;
  /** An offer for somebody who has just run out of it. */
  tryTriggerPowerGift(): void;
}

/** A board beside the main one, as the rules of all boards need it. Its event brings it from its own folder. */
export interface OtherBoard {
  screen(): BoardScreen | undefined;
  data(): BaseBoardData | undefined;
  /** What was won for it and waits for a place. */
  received(): UnclaimedData | undefined;
  /** It is no page of the tabs: windows that take its place put it to sleep. */
  window?(): BaseBoardViewController | undefined;
  /** One of its bubbles was opened; the first ones cost nothing. */
  countBubble?(): void;
  /** It has energy of its own, and that can be spent double. */
  isDoubleBetOpen?(): boolean;
  energyShop?(): EnergyShop | undefined;
  /** How its things are made. */
  explain?(itemId: string): void;
}

const boards = new Map<BoardType, OtherBoard>();

export const registerBoard = (type: BoardType, board: OtherBoard): void => void boards.set(type, board);

/** None for the main board, and for those of events that are away. */
export const otherBoard = (type: BoardType | undefined): OtherBoard | undefined =>
  type === undefined ? undefined : boards.get(type);
