import { clamp } from '#engine/math';

/** A row in the table of levels of a pass. */
export interface PassLevel {
  readonly id: string;
  /** Points needed for this level, counted from the start. */
  readonly bpPoint: number;
  /** Id of the reward bundle on the free track. The next two fields are for the middle track and the high track. */
  readonly normalGift: number;
  readonly xiaokelaoGift: number;
  readonly kelaoGift: number;
  /** 1 if this level is repeated after the end of the table. Otherwise 0. */
  readonly pointLoop: number;
  /** Greater than 0 if the player can buy this level for diamonds. */
  readonly unlockDiamond: number;
}

/** If fewer than this many levels follow the player's next one, further repeated levels are added. */
const LEVELS_IN_ADVANCE = 2;
const DEFAULT_STEP = 300;

/** The levels of one pass. After the end of the table, the last level can be repeated without end. */
export class PassLevels {
  readonly fixedLevels: readonly PassLevel[];
  /** Points needed from one repeated level to the next. 0 if no level is repeated. */
  readonly step: number;
  private readonly all: PassLevel[];
  private readonly repeatedLevel: PassLevel | undefined;

  constructor(table: readonly PassLevel[]) {
    this.all = [...table];
    this.repeatedLevel = table.find(({ pointLoop }) => pointLoop === 1);
    this.fixedLevels = table.filter(({ pointLoop }) => pointLoop !== 1);
    const lastPoints = Math.max(0, ...this.fixedLevels.map(({ bpPoint }) => bpPoint));
    this.step = this.repeatedLevel ? Math.max(0, this.repeatedLevel.bpPoint - lastPoints) || DEFAULT_STEP : 0;
  }

  get shown(): readonly PassLevel[] {
    return this.all;
  }

  /** Returns the points needed for a level. An index after the last level returns the points of the last level. */
  pointsAt(index: number): number {
    return this.all[clamp(index, 0, this.all.length - 1)]?.bpPoint ?? 0;
  }

  /**
   * Creates further repeated levels if the player is near the end of the existing ones. Returns true if levels were
   * added.
   * Their ids depend only on the index, because the save stores them.
   */
  extendFor(reachedLevels: number): boolean {
    const { all, repeatedLevel, fixedLevels, step } = this;
    if (!repeatedLevel || reachedLevels < all.length - LEVELS_IN_ADVANCE) return false;
    const last = fixedLevels.at(-1)?.bpPoint ?? 0;
    for (let index = all.length; index <= reachedLevels + LEVELS_IN_ADVANCE; index++) {
      const { normalGift, xiaokelaoGift, kelaoGift, unlockDiamond } = repeatedLevel;
      const bpPoint = last + (index - fixedLevels.length + 1) * step;
      all.push({
        id: `440007_${index}`,
        bpPoint,
        normalGift,
        xiaokelaoGift,
        kelaoGift,
        pointLoop: 0,
        unlockDiamond,
      });
    }
    return true;
  }
}
