import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the gem mine. */
export class GameStoneData extends savedRecord(pb.GameStoneDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** Blocks that are gone from the present map. */
  damagedBlocks: [],
  /** 1 on the first map, one more for every finished one. */
  level: 1,
  /** Gems set free on the present map. */
  finishStones: [],
  /** Energy spent since the last pickaxe. */
  pickaxeScore: 0,
  /** The row of the present map; "" until one is drawn. */
  curModelId: '',
  /** Gems set free in all runs together. */
  stoneCount: 0,
  /** The number of the map drawn last: it does not come twice in a row. */
  lastLevel: '',
}) {
  clearActivityData(activityId: string): void {
    if (this.activityId === activityId) return;
    const { stoneCount, lastLevel } = this;
    this.startAfresh({ activityId, stoneCount, lastLevel });
  }

  /** The map is finished. */
  clearLevelData(): void {
    this.level++;
    this.clearMap();
  }

  clearMap(): void {
    Object.assign(this, { damagedBlocks: [], finishStones: [], curModelId: '' });
  }
}
