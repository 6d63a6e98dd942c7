import { Moment } from './Moment';

export type EventParameters = Readonly<Record<string, string | number | boolean>>;

/** Emitted by `trackEvent`. The analytics code listens to this, because the framework may not import it. */
export const eventTracked = new Moment<[name: string, parameters: EventParameters]>();

export function trackEvent(name: string, parameters: EventParameters = {}): void {
  eventTracked.emit(name, parameters);
}
