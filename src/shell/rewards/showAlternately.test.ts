/*
 * Checks in simulated time that `showAlternately` changes the reward by a timer, and that a new
 * call or a destroyed place ends this.
 */
import { expect, it } from 'vitest';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnRewardType as Kind, RewardItemSchema } from '#schema/pb';
import { showAlternately } from './showAlternately';

const gifts = (...amounts: readonly number[]) =>
  amounts.map((amount) => make(RewardItemSchema, { type: Kind.REWARD_TYPE_DIAMOND, amount }));

it('shows several rewards in turn, until the place shows others or was destroyed', async () => {
  const stage = new Stage();
  const place = new Node('place');
  let seen: (number | undefined)[] = [];
  // Returns the different amounts shown in this time, followed by the number of calls, and starts
  // a new list.
  const during = async (seconds: number) => {
    await stage.seconds(seconds);
    const { length } = seen;
    const kinds = new Set(seen);
    seen = [];
    return [...kinds, length];
  };
  const show = (reward: { readonly amount: number } | undefined) => seen.push(reward?.amount);
  showAlternately(place, gifts(5, 30), show);
  // A reward stays for 1.6 seconds, so the calls come at 0, 1.6 and 3.2 seconds with 5, 30 and 5.
  expect(await during(3.4)).toEqual([5, 30, 3]);
  showAlternately(place, gifts(7), show);
  expect(await during(5)).toEqual([7, 1]);
  showAlternately(place, [], show);
  expect(await during(5)).toEqual([undefined, 1]);
  showAlternately(place, gifts(1, 2), show);
  place.destroy();
  expect(await during(5)).toEqual([1, 1]);
});
