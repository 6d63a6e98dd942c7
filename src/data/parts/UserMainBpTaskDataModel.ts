import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';

export interface MainBpTaskRecord {
  id: string;
  /** Progress so far. */
  count: number;
  received: boolean;
}

/** The save's part 27: the daily tasks of the opened main pass. */
export class UserMainBpTaskDataModel implements ISerializationModel<pb.UserMainBpTaskData> {
  id = '';
  todayTasks: MainBpTaskRecord[] = [];
  /** The tasks are a make-up set. */
  isRemedy = false;
  lastRefreshTime = 0;
  endTime = 0;
  groupId = '';

  serialization(): pb.UserMainBpTaskData {
    const { id, todayTasks, isRemedy, lastRefreshTime, endTime, groupId } = this;
    return create(pb.UserMainBpTaskDataSchema, { id, todayTasks, isRemedy, lastRefreshTime, endTime, groupId });
  }

  deserialization(message: pb.UserMainBpTaskData | undefined): this {
    this.id = message?.id ?? '';
    this.todayTasks = (message?.todayTasks ?? []).map(({ id = '', count = 0, received = false }) => ({
      id,
      count,
      received,
    }));
    this.isRemedy = message?.isRemedy ?? false;
    this.lastRefreshTime = message?.lastRefreshTime ?? 0;
    this.endTime = message?.endTime ?? 0;
    this.groupId = message?.groupId ?? '';
    return this;
  }
}
