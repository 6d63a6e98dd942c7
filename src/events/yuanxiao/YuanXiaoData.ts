import { boardRecord } from '#activity/kit/board/boardRecord';
import { YuanXiaoMiniBoardData } from '#board/data/YuanXiaoMiniBoardData';
import { YuanXiaoDataSchema } from '#schema/pb';

/** The part of the save for the dumpling event. */
export class YuanXiaoData extends boardRecord(
  YuanXiaoDataSchema,
  {
    activityId: '',
    /** Number of finished dumplings that were taken from the board and are not exchanged yet. */
    dumplingMadeScore: 0,
    /** Energy needed for the next dough. `stuffOutputScore` is the spent energy that already counts towards it. */
    stuffTragetScore: 0,
    stuffOutputScore: 0,
    /** Above 0 if the player has ever earned dough on the main board. The exact value is not used. */
    accumulateStuffOutputScore: 0,
    /** True if the player has joined the event, in this event run or in an earlier one. */
    participate: false,
  },
  () => new YuanXiaoMiniBoardData(),
) {}
