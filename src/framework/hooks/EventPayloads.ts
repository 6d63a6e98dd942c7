/**
 * All events with the type of their data. It is `undefined` for an event without data.
 * The code that owns an event adds it, so that sender and listener need no import:
 * `declare module './EventPayloads' { interface EventPayloads { [EventName.UP_RES]: ResourceChange } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: the owners of events add to it
export interface EventPayloads {}

/** Events that can be sent without data. */
export type PlainEvent = {
  [Name in keyof EventPayloads]: undefined extends EventPayloads[Name] ? Name : never;
}[keyof EventPayloads];

/** The arguments after the name when an event is sent. */
export type PayloadArguments<Name extends keyof EventPayloads> = [Name] extends [PlainEvent]
  ? [payload?: EventPayloads[Name]]
  : [payload: EventPayloads[Name]];
