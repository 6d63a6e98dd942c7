import { clamp } from '#engine/math';

/** One level of a pass: every pass has a table of such rows. */
export interface PassLevel {
  readonly id: string;
  /** All points that it takes to reach this level. */
  readonly bpPoint: number;
  /** The bundles of the free, the middle and the high track. */
  readonly normalGift: number;
  readonly xiaokelaoGift: number;
  readonly kelaoGift: number;
  /** 1: this level comes again and again. */
  readonly pointLoop: number;
  /** Above 0: diamonds can buy the way to it. */
  readonly unlockDiamond: number;
}

/** So many levels lie ready behind the next one. */
const AHEAD = 2;
const USUAL_STEP = 300;

/** The levels of one pass: those of its table, then the last one again and again, as far as the player comes. */
export class PassLevels {
  readonly fixed: readonly PassLevel[];
  /** Points from one repeated level to the next; 0 where the pass ends. */
  readonly step: number;
  private readonly all: PassLevel[];
  private readonly repeated: PassLevel | undefined;

  constructor(table: readonly PassLevel[]) {
    this.all = [...table];
    this.repeated = table.find(({ pointLoop }) => pointLoop === 1);
    this.fixed = table.filter(({ pointLoop }) => pointLoop !== 1);
    const most = Math.max(0, ...this.fixed.map(({ bpPoint }) => bpPoint));
    this.step = this.repeated ? Math.max(0, this.repeated.bpPoint - most) || USUAL_STEP : 0;
  }

  get shown(): readonly PassLevel[] {
    return this.all;
  }

  /** Levels beyond the last one count as the last one. */
  pointsAt(index: number): number {
    return this.all[clamp(index, 0, this.all.length - 1)]?.bpPoint ?? 0;
  }

  /** Keeps some levels ready ahead of the player; true when new ones have come. Their ids depend on their place alone. */
  extendFor(reached: number): boolean {
    const { all, repeated, fixed, step } = this;
    if (!repeated || reached < all.length - AHEAD) return false;
    const last = fixed.at(-1)?.bpPoint ?? 0;
    for (let index = all.length; index <= reached + AHEAD; index++) {
      const { normalGift, xiaokelaoGift, kelaoGift, unlockDiamond } = repeated;
      const bpPoint = last + (index - fixed.length + 1) * step;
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
