import type { Point } from '#engine/math';

/** Two cells whose items would merge automatically. */
export interface AutoMergeProgress {
  readonly step: number;
  readonly fromGridVector: Point;
  readonly gridVector: Point;
  readonly mergeItemId: string;
}

/** Result of the search for two items that merge automatically. */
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
