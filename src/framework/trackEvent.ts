import { Moment } from './Moment';

export type EventParameters = Readonly<Record<string, string | number | boolean>>;

/** Something worth counting happened below the floor of the analytics, which attach here. */
export const eventTracked = new Moment<[name: string, parameters: EventParameters]>();

export function trackEvent(name: string, parameters: EventParameters = {}): void {
  eventTracked.emit(name, parameters);
}
