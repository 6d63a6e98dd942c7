import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

export interface MainBpTaskRecord {
  id: string;
  /** Progress of the task, such as the amount of spent energy. */
  count: number;
  received: boolean;
}

/** Part 27 of the save: the daily tasks of the main pass. */
export class UserMainBpTaskDataModel implements ISerializationModel<pb.UserMainBpTaskData> {
  id = '';
  todayTasks: MainBpTaskRecord[] = [];
  /** True if the tasks were created after a long absence of the player. Most of them then give more points. */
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
