import type { MergeResult } from './MergeResult';

/** Result of cutting an item into several equal items. Never created today, because cutting always fails. */
export interface Slices {
  readonly itemId: string;
  readonly count: number;
}

/** Result of using a prop: a merge, the seconds that a booster saves, or slices. */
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
