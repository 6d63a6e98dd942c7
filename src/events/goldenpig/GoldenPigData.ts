import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What lies in a cell of the grid. */
export enum GridItemId {
  /** A card that lets the pig grow. */
  PIG = 1,
  HAMMER = 2,
}

const { PIG, HAMMER } = GridItemId;
/** The grid of a new round, row by row. */
const INIT_GRID_MAP: readonly GridItemId[] = [PIG, PIG, PIG, PIG, HAMMER, PIG, PIG, PIG, PIG];

/** What the save remembers of the golden pig. */
export class GoldenPigData extends savedRecord(pb.UserGoldenPigDataSchema, {
  /** The run to which this belongs; "" until the player has met one. */
  activityId: '',
  /** Pigs that were broken and paid for in this run. */
  loop: 0,
  /** Cards found since then. */
  times: 0,
  map: [...INIT_GRID_MAP],
  /** The pig is hit, and waits for the last blow. */
  hasReward: false,
  /** Beans for a star of an order. */
  rate: 0,
  /** For each coming pig the draw that finds the hammer. */
  lotteryArr: [],
  lotteryArrIndex: 0,
  /** The player has opened the page, in whatever run. */
  isParticipated: false,
}) {
  /** A card stays on the grid as a hammer. */
  find(cell: number): void {
    if (this.map[cell] === HAMMER) {
      this.hasReward = true;
      return;
    }
    this.times++;
    this.map[cell] = HAMMER;
  }

  startNextPig(): void {
    Object.assign(this, { loop: this.loop + 1, times: 0, map: [...INIT_GRID_MAP], hasReward: false });
  }
}
