import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { answers, isPlayable } from '../liveEvent';
import type { TaskManager } from '../TaskManager';

export interface SideCellRow {
  /** The registered class of the cell; a feature that is not in the game has none. */
  readonly name: string;
  readonly boards: readonly BoardType[];
  readonly condition: (orders: TaskManager) => boolean;
}

const { MAIN, CUP, CHEF } = BoardType;

function petIsOn(): boolean {
  const pet = Entry.getController<{ validForBoard(board: BoardType): boolean }>('PetPassCardController');
  return [MAIN, CUP].some((board) => pet?.validForBoard(board));
}

/** The entrances of live events among the orders, in the order in which they stand. */
export const sideCellRows: readonly SideCellRow[] = [
  { name: 'JigsawEntrance', boards: [MAIN], condition: (orders) => orders.isJigsawActivityValid },
  { name: 'ButterflyEntrance', boards: [MAIN], condition: (orders) => orders.isButterflyActivityValid },
  { name: 'SummerPassEntrance', boards: [CUP], condition: (orders) => orders.isSummerPassValid },
  { name: 'MainEntrance', boards: [MAIN], condition: (orders) => orders.isMainPassCardValid },
  { name: 'ChefEntrance', boards: [CHEF], condition: (orders) => orders.isChefPassCardValid },
  { name: 'ChefExchangePowerView', boards: [CHEF], condition: (orders) => orders.isChefExchangePowerValid },
  { name: 'SpaceTravelEntrance', boards: [MAIN], condition: (orders) => orders.isSpaceTravelValid },
  { name: 'FansWarEntrance', boards: [MAIN], condition: (orders) => orders.isFansWardValid },
  { name: 'CandyEntrance', boards: [MAIN], condition: (orders) => orders.isCandyValid },
  { name: 'GameStoneEntrance', boards: [MAIN], condition: (orders) => orders.isGameStoneValid },
  { name: 'YearsEveEntrance', boards: [MAIN], condition: (orders) => orders.isYearEveValid },
  { name: 'YuanXiaoEntrance', boards: [MAIN], condition: (orders) => orders.isYuanXiaoValid },
  { name: 'GoddessDayEntrance', boards: [MAIN], condition: (orders) => orders.isGoddessDayValid },
  { name: 'BingoEntrance', boards: [MAIN], condition: (orders) => orders.isBingoDayValid },
  { name: 'ChristmasEntrance', boards: [MAIN, CUP], condition: (orders) => orders.isChristmasValid },
  { name: 'PetEntrance', boards: [MAIN, CUP], condition: petIsOn },
  { name: 'ScratchEntrance', boards: [MAIN], condition: () => isPlayable('ScratchController', 'levelOK') },
  { name: 'BalloonEntrance', boards: [MAIN], condition: (orders) => orders.isBalloonActivityValid },
  { name: 'HalloweenEntrance', boards: [MAIN], condition: () => answers('HalloweenController', 'canPlay') },
  { name: 'FireflyEntrance', boards: [MAIN], condition: (orders) => orders.isFireflyActivityValid },
  { name: 'MidAtumEntrance', boards: [MAIN], condition: (orders) => orders.isMidAtumValid },
  { name: 'DreamEntrance', boards: [MAIN], condition: (orders) => orders.isDreamActivityValid },
  { name: 'WorkshopEntrance', boards: [MAIN], condition: (orders) => orders.isWorkshopPassValid },
  { name: 'WorkshopTaskWaitView', boards: [MAIN], condition: (orders) => orders.isWorkshopPassValid },
  { name: 'ChefLimitedOrderTaskWait', boards: [CHEF], condition: (orders) => orders.isChefPassCardValid },
  {
    name: 'SkyEntrance',
    boards: [MAIN, CUP],
    condition: (orders) => orders.hasPay && answers('SkyController', 'activityCanPlay'),
  },
  { name: 'GoldenPigEntrance', boards: [MAIN, CUP], condition: (orders) => orders.isGoldenPigValid },
  { name: 'LoverEntrance', boards: [MAIN], condition: (orders) => orders.isLoverPassCardValid },
  { name: 'EntrustEntrance', boards: [MAIN], condition: () => true },
];
