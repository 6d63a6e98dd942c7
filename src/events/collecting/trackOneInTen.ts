import { type EventParameters, trackEvent } from '#framework/trackEvent';

/** Reports about one in ten calls, for things that happen very often. */
export function trackOneInTen(name: string, parameters: EventParameters): void {
  if (Math.random() < 0.1) trackEvent(name, parameters);
}
