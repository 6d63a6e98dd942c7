import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The saved data of the gem mine. */
export class GameStoneData extends savedRecord(pb.GameStoneDataSchema, {
  /** Id of the event run that the data belongs to. */
  activityId: '',
  /** Indexes of the broken blocks of the current map. */
  damagedBlocks: [],
  /** Number of the current map in this event run, from 1. */
  level: 1,
  /** Ids of the free gems of the current map. */
  finishStones: [],
  /** Energy that counts for the next pickaxe. */
  pickaxeScore: 0,
  /** Id of the current map's table row. "" until a map is chosen. */
  curModelId: '',
  /** Number of gems that the player has found in all event runs. */
  stoneCount: 0,
  /** Number of the map that was chosen last. If possible, the next map is another one. */
  lastLevel: '',
}) {
  clearActivityData(activityId: string): void {
    if (this.activityId === activityId) return;
    const { stoneCount, lastLevel } = this;
    this.startAfresh({ activityId, stoneCount, lastLevel });
  }

  /** Called when a map is completed. */
  clearLevelData(): void {
    this.level++;
    this.clearMap();
  }

  clearMap(): void {
    Object.assign(this, { damagedBlocks: [], finishStones: [], curModelId: '' });
  }
}
