import type { Feature } from '#common/Feature';

/** A feature as tools/classes.ts lists it. */
export interface LaterFeature {
  /** Its folder. */
  readonly name: string;
  readonly feature: Feature;
  load(): Promise<unknown>;
}
