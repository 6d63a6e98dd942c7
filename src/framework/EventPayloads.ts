/**
 * The game's events by name, and what each of them carries; `undefined` for one that only says that something happened.
 * Whoever owns an event adds it, so that sender and listener agree without knowing each other:
 * `declare module '#framework/EventPayloads' { interface EventPayloads { [EventName.UP_RES]: ResourceChange } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: the owners of events add to it
export interface EventPayloads {}

/** Events that can be sent without a payload. */
export type PlainEvent = {
  [Name in keyof EventPayloads]: undefined extends EventPayloads[Name] ? Name : never;
}[keyof EventPayloads];

/** What a sender hands over besides the name. */
export type PayloadArguments<Name extends keyof EventPayloads> = [Name] extends [PlainEvent]
  ? [payload?: EventPayloads[Name]]
  : [payload: EventPayloads[Name]];
