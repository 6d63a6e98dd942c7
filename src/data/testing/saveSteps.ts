/*
 * Measures how long repeated saves take for a player with long lists of progress and a board of 63
 * filled cells. The tables and the stored copy of the player are put in place first; then one save
 * model and one uploader serve all steps. Each step changes the board and a resource, and times
 * the path from the sync data to the encoded upload message.
 */
import { create, toBinary } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { SaveUploads } from '../sync/SaveUploads';
import { saveModel, UserDataModel } from '../UserDataModel';
import { fillSaveTables } from './testTables';

/**
 * Test double of the board. Like the real board, it creates the data of all cells again for each save, so that the
 * measured times are realistic.
 */
class Board implements ISerializationModel<pb.UserBoardData> {
  /**
   * Shifts the item ids, so that consecutive saves differ. Cell 0 has id 10001 at 0 moves and
   * 10002 at 1. The ids wrap after 60, so at 0 moves cell 60 has 10001 again.
   */
  moves = 0;

  serialization(): pb.UserBoardData {
    return create(pb.UserBoardDataSchema, {
      grids: Array.from({ length: 63 }, (_, index) => ({
        x: index % 7,
        y: Math.floor(index / 7),
        item: {
          id: String(10001 + ((index + this.moves) % 60)),
          state: index % 3,
          isInitItem: false,
          payload: { butterFly: { type: 1, appearTime: 1_700_000_000 } },
          customValue: 0,
          produceState: 1,
          endCoolDownTs: 1_700_000_900,
          produceCount: 12,
          recoverCount: 2,
          produceSeed: 1_103_527_590,
        },
      })),
    });
  }

  deserialization(): this {
    return this;
  }
}

/**
 * Each call starts at 40000 again, so the lists overlap: `ids(2)` gives 40000 and 40001, which are
 * also in `ids(300)`.
 */
const ids = (count: number): string[] => Array.from({ length: count }, (_, index) => String(40000 + index));

const advancedPlayer = create(pb.UserDataSchema, {
  taskData: {
    typeTaskDatas: [
      { type: 1, completedTasks: ids(300) },
      { type: 3, completedTasks: ids(200) },
    ],
  },
  statisticData: { mergeItemIds: ids(250), atlasDatas: [{ type: 1, areaDatas: [{ areaId: '1', ids: ids(200) }] }] },
  shopData: { goodsBuyData: ids(60).map((id) => ({ id, buyNumber: 1 })) },
});

/** Saves `steps` times, with much progress and a full board. Returns the milliseconds that each save took. */
export function timeSaveSteps(steps: number): number[] {
  fillSaveTables();
  TickManager.syncTimestamp(1_700_000_000);
  const copy = JSON.stringify({ userData: base64Encode(toBinary(pb.UserDataSchema, advancedPlayer)) });
  PrefUtils.setString(GameSynchronizeKey.UserDataKey, copy);
  const board = new Board();
  // The function returns this same board, so the `moves` counted below show in its serialized
  // cells.
  saveModel('boardData' as never, (() => board) as never);
  const save = new UserDataModel();
  const uploads = new SaveUploads(save);
  return Array.from({ length: steps }, () => {
    board.moves += 1;
    save.resData.addResource(ResourceType.Star, 1);
    // The clock starts after the changes to the board and the resource, so their cost is not
    // measured.
    const start = performance.now();
    const sync = save.getSyncData();
    save.playerData.increaseVersion();
    save.synchronize2(sync);
    const infos = uploads.createInfos('');
    toBinary(pb.NcUserSaveDataSchema, uploads.createMessage(infos, { rawData: undefined, msgRawData: undefined }));
    const time = performance.now() - start;
    // Reports the upload as successful only after the time was taken, because the next step goes
    // on with the same `uploads`.
    uploads.complete(infos, true);
    return time;
  });
}
