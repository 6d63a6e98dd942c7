import { Moment } from './Moment';

type Value = string | number | boolean;

/** Parameters of an analytics event by their names. A list can contain values or records. */
export type EventParameters = Readonly<Record<string, Value | readonly (Value | Readonly<Record<string, Value>>)[]>>;

/** Emitted by `trackEvent`. The analytics code listens to this, because the framework may not import it. */
export const eventTracked = new Moment<[name: string, parameters: EventParameters]>();

export function trackEvent(name: string, parameters: EventParameters = {}): void {
  eventTracked.emit(name, parameters);
}
