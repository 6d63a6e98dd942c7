import type { Point } from '#engine/math';

/** Two items that would merge. */
export interface AutoMergeProgress {
  readonly step: number;
  readonly fromGridVector: Point;
  readonly gridVector: Point;
  readonly mergeItemId: string;
}

/** The answer of one search for items that merge by themselves. */
export class AutoMergeResult {
  progress: AutoMergeProgress | undefined;

  private constructor(readonly isSuccess: boolean) {}

  static get success(): AutoMergeResult {
    return new AutoMergeResult(true);
  }

  static get failure(): AutoMergeResult {
    return new AutoMergeResult(false);
  }

  setProgress(progress: AutoMergeProgress): this {
    this.progress = progress;
    return this;
  }
}
