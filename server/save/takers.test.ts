/*
 * Checks that a reward kind with no entry in the shared `takers` map is refused, and that adding
 * an entry lets the same reward reach the resources of the save.
 */
import { afterEach, expect, test } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { make } from '#schema/codec';
import { EnRewardType as Kind, RewardItemSchema, UserResourceDataSchema } from '#schema/pb';
import { Refusal } from '../Refusal';
import { readPart } from './readPart';
import { Part, SaveChange } from './SaveChange';
import { takers } from './takers';

const TICKET = Kind.REWARD_TYPE_LOVER_REWARD_TICKET;

// The map belongs to the module, so without this the entry would stay for tests that run later in
// this file.
afterEach(() => takers.delete(TICKET));

test('what only an event understands can be given as soon as the event has taught it', () => {
  const tickets = make(RewardItemSchema, { type: TICKET, amount: 3 });
  expect(() => new SaveChange(new Map()).take(tickets)).toThrow(Refusal);
  takers.set(TICKET, (change, { amount }) => change.addResource(ResourceType.LoverRewardTicket, amount));
  const change = new SaveChange(new Map());
  change.take(tickets);
  const { resMap } = readPart(change.changed(), Part.Resources, UserResourceDataSchema);
  expect(resMap.map(({ type, value }) => [type, value])).toEqual([[ResourceType.LoverRewardTicket, 3]]);
});
