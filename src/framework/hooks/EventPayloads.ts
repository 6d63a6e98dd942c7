import type { EventName } from '../constants/GameEnum';

/**
 * Events that have data, with its type. The code that owns an event adds it, so that sender and listener need no
 * import: `declare module './EventPayloads' { interface EventPayloads { [EventName.UP_RES]: ResourceChange } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: the owners of events add to it
export interface EventPayloads {}

/** All events with the type of their data. It is `undefined` for an event without data. */
export type GameEvents = EventPayloads & { [Name in Exclude<EventName, keyof EventPayloads>]: undefined };

/** Events that can be sent without data. */
export type PlainEvent = {
  [Name in keyof GameEvents]: undefined extends GameEvents[Name] ? Name : never;
}[keyof GameEvents];

/** The arguments after the name when an event is sent. */
export type PayloadArguments<Name extends keyof GameEvents> = [Name] extends [PlainEvent]
  ? [payload?: GameEvents[Name]]
  : [payload: GameEvents[Name]];
