import type { RoomObjectModel } from '../config/RoomDefines';

/** How far one build line has come. */
export interface BuildItemData {
  /** 0 to 1, up to the star of the last built object. */
  readonly buildProgress: number;
  /** 0 to 1, up to the star of the object that comes next. */
  readonly nextProgress: number;
  /** Of the last built object in the line; -1 when there is none. */
  readonly hightStarIndex: number;
  /** Names of icons; empty when there is nothing to show. */
  readonly curBuildName: string;
  readonly nextBuildName: string;
  /** What can be built next; none when the line is complete. */
  readonly roomObjectModel: RoomObjectModel | undefined;
  readonly canBuild: boolean;
}

export type BuildLine = readonly RoomObjectModel[];
type IsBuilt = (objectId: string) => boolean;

export function hightStarIndex(line: BuildLine, isBuilt: IsBuilt): number {
  return line.findLastIndex(({ id }) => isBuilt(id));
}

/** A line of one object has no way between two stars: it is empty, then full. */
export function getProgress(next: boolean, line: BuildLine, isBuilt: IsBuilt): number {
  const first = line.findIndex(({ id }) => !isBuilt(id));
  if (first < 0) return 1;
  const reached = next ? first : Math.max(0, first - 1);
  return line.length > 1 ? Math.floor((reached / (line.length - 1)) * 100) / 100 : 0;
}
