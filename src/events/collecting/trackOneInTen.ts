import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';

/** Like `trackEvent()`, but reports only about one of ten calls. For things that happen very often. */
export function trackOneInTen(name: string, parameters: EventParameters): void {
  if (Math.random() < 0.1) trackEvent(name, parameters);
}
