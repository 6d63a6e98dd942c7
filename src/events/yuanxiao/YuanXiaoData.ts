import { boardRecord } from '#activity/kit/boardRecord';
import { YuanXiaoMiniBoardData } from '#board/data/YuanXiaoMiniBoardData';
import { YuanXiaoDataSchema } from '#schema/pb';

/** What the save remembers of the dumplings. */
export class YuanXiaoData extends boardRecord(
  YuanXiaoDataSchema,
  {
    activityId: '',
    /** Finished dumplings that were not exchanged yet. */
    dumplingMadeScore: 0,
    /** Energy for the next piece of dough, and what was spent on it. */
    stuffTragetScore: 0,
    stuffOutputScore: 0,
    /** 0 until the player has had his first dough. */
    accumulateStuffOutputScore: 0,
    /** The player has entered by the invitation. */
    participate: false,
  },
  () => new YuanXiaoMiniBoardData(),
) {}
