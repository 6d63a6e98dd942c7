import type { LiveEvent } from '../World';

export const DAY = 86_400;
/** A Monday, 08:00 in UTC+8: events of tests begin then. */
export const BEGIN = Date.UTC(2026, 0, 5) / 1000;

/** A run that is played for so many days, and shows for one more. */
export const eventRun = (activityId: string, type: number, days: number): LiveEvent => ({
  ...{ activityId, type, activityName: '', activityDesc: '', activityParam: '' },
  ...{ startTime: BEGIN, endTime: BEGIN + days * DAY, startShowTime: BEGIN, endShowTime: BEGIN + (days + 1) * DAY },
});
