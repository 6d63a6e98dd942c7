import { type EventParameters, trackEvent } from '#framework/trackEvent';

/** What happens all the time is reported once in ten times. */
export function trackOneInTen(name: string, parameters: EventParameters): void {
  if (Math.random() < 0.1) trackEvent(name, parameters);
}
