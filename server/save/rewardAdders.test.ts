/*
 * Checks that `SaveChange` refuses a reward whose type has no function in `rewardAdders`, and that
 * a registered function brings its amount into the changed parts.
 */
import { afterEach, expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import { EnRewardType as Kind, RewardItemSchema } from '#schema/pb';
import { Refusal } from '../Refusal';
import { readPart } from './readPart';
import { rewardAdders } from './rewardAdders';
import { SaveChange } from './SaveChange';

const TICKET = Kind.REWARD_TYPE_LOVER_REWARD_TICKET;

// The map is shared by everything in this process, so the entry must go even if the test fails.
afterEach(() => rewardAdders.delete(TICKET));

test('adds rewards of an event after the event has registered a function for them', () => {
  const tickets = make(RewardItemSchema, { type: TICKET, amount: 3 });
  // Must come before the registration below, which would make this call succeed.
  expect(() => new SaveChange(new Map()).addReward(tickets)).toThrow(Refusal);
  rewardAdders.set(TICKET, (change, { amount }) => change.addResource(ResourceType.LoverRewardTicket, amount));
  const change = new SaveChange(new Map());
  change.addReward(tickets);
  const { resMap } = readPart(change.changedParts(), 'resourceData');
  expect(resMap.map(({ type, value }) => [type, value])).toEqual([[ResourceType.LoverRewardTicket, 3]]);
});
