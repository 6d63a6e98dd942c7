import type { MergeResult } from './MergeResult';

/** Several of one item, cut from a larger one. */
export interface Slices {
  readonly itemId: string;
  readonly count: number;
}

/** What a prop has yielded: a merge, the seconds of a booster, or slices. */
export type PropSupply = MergeResult | number | Slices;

export class PropUseResult {
  supply: PropSupply | undefined;

  private constructor(readonly isSuccess: boolean) {}

  static get success(): PropUseResult {
    return new PropUseResult(true);
  }

  static get failure(): PropUseResult {
    return new PropUseResult(false);
  }

  setSupply(supply: PropSupply): this {
    this.supply = supply;
    return this;
  }
}
