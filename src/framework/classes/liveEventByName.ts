import { Entry } from '../Entry';
import { BaseController } from './BaseController';
import type { PlayedEvent } from './LiveEvent';

const isEvent = (rules: object): rules is PlayedEvent => 'isPlayable' in rules;

/** Finds the controller of a live event by name. undefined if its code is not loaded. */
export function liveEventByName(name: string): PlayedEvent | undefined {
  const rules = Entry.getControllerByName(name, BaseController);
  return rules && isEvent(rules) ? rules : undefined;
}
