import { trackEvent } from '#framework/trackEvent';
import { UserCircleTasksDataSchema } from '#schema/pb';
import { savedRecord } from '../savedRecord';

const GROUP_COUNT = 16;

/** The save's part 22: rewarded game-club tasks and the player's test group. */
export class UserCircleTaskDataModel extends savedRecord(UserCircleTasksDataSchema, {
  completeTasks: [],
  /** "1" to "16"; empty until drawn. */
  groupId: '',
}) {
  /** Draws the test group, once. */
  subgroup(): void {
    if (this.groupId) return;
    this.groupId = String(1 + Math.round((GROUP_COUNT - 1) * Math.random()));
    trackEvent('subgroup', { group_id: this.groupId });
  }
}
