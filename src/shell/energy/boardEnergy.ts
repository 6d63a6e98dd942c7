import { ResourceType } from '#framework/ResourceDefine';

/** The energy of the board in play, and whether it is spent double. */
export interface BoardEnergy {
  readonly powerType: ResourceType;
  isDoubleBetFuncOpen(type?: ResourceType): boolean;
  isDoubleBetEnable(type?: ResourceType): boolean;
  toggleDoubleBet(): void;
}

const plain: BoardEnergy = {
  powerType: ResourceType.Power,
  isDoubleBetFuncOpen: () => false,
  isDoubleBetEnable: () => false,
  toggleDoubleBet() {},
};

// Stand-in until the board floor has landed.
export const boardEnergy = (): BoardEnergy => plain;
