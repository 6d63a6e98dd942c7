import { trackEvent } from '#framework/hooks/trackEvent';
import { UserCircleTasksDataSchema } from '#schema/pb';
import { savedRecord } from '../models/savedRecord';

const GROUP_COUNT = 16;

/** Part 22 of the save: completed tasks of the game club, and the player's test group. */
export class UserCircleTaskDataModel extends savedRecord(UserCircleTasksDataSchema, {
  completeTasks: [],
  /** Test group, from "1" to "16". Empty until a group is drawn. */
  groupId: '',
}) {
  /** Draws a test group, unless the player has one. */
  subgroup(): void {
    if (this.groupId) return;
    this.groupId = String(1 + Math.round((GROUP_COUNT - 1) * Math.random()));
    trackEvent('subgroup', { group_id: this.groupId });
  }
}
