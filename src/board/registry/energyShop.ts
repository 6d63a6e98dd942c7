import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BoardFuncHelper } from './BoardFuncHelper';
import { type EnergyShop, getOtherBoard } from './otherBoards';

/** The window that sells the energy of the current board. */
export const getEnergyShop = (): EnergyShop | undefined =>
  BoardFuncHelper.powerType === ResourceType.ChefPower
    ? getOtherBoard(BoardType.CHEF)?.energyShop?.()
    : Entry.getController('PlusPowerViewController');
