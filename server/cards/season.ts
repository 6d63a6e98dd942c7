/*
 * Finds the card season that runs now, where the start time still belongs to the season and the
 * end time no longer does.
 */
import { EnActivityType } from '#schema/pb';
import type { LiveEvent, World } from '../World';

export function runningSeason({ events, clock }: World): LiveEvent | undefined {
  const now = clock.now();
  return events.find(
    ({ type, startTime, endTime }) =>
      type === EnActivityType.ACTIVITY_TYPE_MATCH_CARD && startTime <= now && now < endTime,
  );
}
