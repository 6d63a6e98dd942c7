import { BaseController } from './BaseController';
import { Entry } from './Entry';
import type { PlayedEvent } from './LiveEvent';

const isEvent = (rules: object): rules is PlayedEvent => 'isPlayable' in rules;

/** The rules of a live event whose name stands in a list; none while its code is not there. */
export function liveEventByName(name: string): PlayedEvent | undefined {
  const rules = Entry.getControllerByName(name, BaseController);
  return rules && isEvent(rules) ? rules : undefined;
}
