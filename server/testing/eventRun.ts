import type { LiveEvent } from '../World';

export const DAY = 86_400;
/** Unix time in seconds of a Monday, 08:00 in UTC+8. Start of the event runs that `eventRun` creates. */
export const BEGIN = Date.UTC(2026, 0, 5) / 1000;

/** An event run that can be played for `days` days and stays visible for one more. */
export const eventRun = (activityId: string, type: number, days: number): LiveEvent => ({
  ...{ activityId, type, activityName: '', activityDesc: '', activityParam: '' },
  ...{ startTime: BEGIN, endTime: BEGIN + days * DAY, startShowTime: BEGIN, endShowTime: BEGIN + (days + 1) * DAY },
});
