import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { BoardFuncHelper } from './BoardFuncHelper';
import { type EnergyShop, otherBoard } from './otherBoards';

/** The window that sells the energy of the current board. */
export const energyShop = (): EnergyShop | undefined =>
  BoardFuncHelper.powerType === ResourceType.ChefPower
    ? otherBoard(BoardType.CHEF)?.energyShop?.()
    : Entry.getController('PlusPowerViewController');
