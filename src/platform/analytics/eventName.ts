import { GameUtils } from '#framework/utils/GameUtils';
import { AnalyticsSpot } from './AnalyticsSpot';

/** Returns the name of an event in lower case with underscores, or an empty text if there is no event. */
export function eventName(event: AnalyticsSpot | string): string {
  const name = typeof event === 'string' ? event : event > 0 ? (AnalyticsSpot[event] ?? '') : '';
  return GameUtils.camelCaseToUnderScore(name);
}
