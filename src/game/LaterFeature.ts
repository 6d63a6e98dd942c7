import type { Feature } from '#common/Feature';

/** An entry in the list of features that tools/classes.ts generates. */
export interface LaterFeature {
  /** Folder of the feature. */
  readonly name: string;
  readonly feature: Feature;
  load(): Promise<unknown>;
}
