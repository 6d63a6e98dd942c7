import type { RoomObjectModel } from '../config/RoomDefines';

/** Progress of one piece of furniture. Each of its stages has a star on a progress bar. */
export interface BuildItemData {
  /** Position of the last built stage on the progress bar, from 0 to 1. */
  readonly buildProgress: number;
  /** Position of the next stage on the progress bar, from 0 to 1. */
  readonly nextProgress: number;
  /** Index of the last built stage. -1 if no stage is built. */
  readonly hightStarIndex: number;
  /** Name of the icon of the last built stage. "" if there is none. */
  readonly curBuildName: string;
  readonly nextBuildName: string;
  /** The next stage. undefined if all stages are built. */
  readonly roomObjectModel: RoomObjectModel | undefined;
  readonly canBuild: boolean;
}

export type BuildLine = readonly RoomObjectModel[];
type IsBuilt = (objectId: string) => boolean;

export function hightStarIndex(line: BuildLine, isBuilt: IsBuilt): number {
  return line.findLastIndex(({ id }) => isBuilt(id));
}

/**
 * Returns the position of the last built stage on the progress bar, or that of the next stage if `next` is true. From 0
 * to 1.
 */
export function getProgress(next: boolean, line: BuildLine, isBuilt: IsBuilt): number {
  const first = line.findIndex(({ id }) => !isBuilt(id));
  if (first < 0) return 1;
  const reached = next ? first : Math.max(0, first - 1);
  return line.length > 1 ? Math.floor((reached / (line.length - 1)) * 100) / 100 : 0;
}
