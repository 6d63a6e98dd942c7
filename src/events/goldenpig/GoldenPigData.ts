import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** Content of a cell. */
export enum GridItemId {
  /** A card that makes the pig grow. */
  PIG = 1,
  HAMMER = 2,
}

const { PIG, HAMMER } = GridItemId;
/** The cells for a new pig, row by row. */
const INIT_GRID_MAP: readonly GridItemId[] = [PIG, PIG, PIG, PIG, HAMMER, PIG, PIG, PIG, PIG];

export class GoldenPigData extends savedRecord(pb.UserGoldenPigDataSchema, {
  /** Id of the event run that the data belongs to. "" before the first one. */
  activityId: '',
  /** Number of pigs that were broken in this event run. */
  loop: 0,
  /** Number of cards that were found for the current pig. */
  times: 0,
  map: [...INIT_GRID_MAP],
  /** True if the hammer was found and the pig is not broken yet. */
  hasReward: false,
  /** Factor for the beans of orders. It depends on the player's progress. */
  rate: 0,
  /** For each pig, the number of the draw that finds the hammer. `lotteryArrIndex` is the index for the current pig. */
  lotteryArr: [],
  lotteryArrIndex: 0,
  /** True if the page was opened before. An automatic opening because of many beans does not count. */
  isParticipated: false,
}) {
  /** Opens a cell. A found card is replaced by a hammer. */
  openCell(cell: number): void {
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
