import { ResourceType } from '#framework/ResourceDefine';
import { classByName } from '#framework/registry';

interface Signal {
  subscribe(listener: (on: boolean) => void): { unsubscribe(): void };
}

/** The energy of the board in play, and whether it is spent double. */
export interface BoardEnergy {
  readonly powerType: ResourceType;
  isDoubleBetFuncOpen(type?: ResourceType): boolean;
  isDoubleBetEnable(type?: ResourceType): boolean;
  toggleDoubleBet(): void;
  doubleBetSignalFrom(type?: ResourceType): Signal;
}

const plain: BoardEnergy = {
  powerType: ResourceType.Power,
  isDoubleBetFuncOpen: () => false,
  isDoubleBetEnable: () => false,
  toggleDoubleBet() {},
  doubleBetSignalFrom: () => ({ subscribe: () => ({ unsubscribe() {} }) }),
};

/** Without a board there is the main energy, spent singly. */
export const boardEnergy = (): BoardEnergy => {
  const board: unknown = classByName('BoardFuncHelper');
  return (board as BoardEnergy | undefined) ?? plain;
};
