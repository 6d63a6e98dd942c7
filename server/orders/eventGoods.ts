import { resourceOfReward } from '#common/rewards/rewardKinds';
import type { RewardItem } from '#schema/pb';
import rows from '../../content/eventGoods.json';
import type { World } from '../World';

const events = new Map(Object.entries(rows).map(([resource, { event }]) => [Number(resource), event]));

/**
 * Tools and tickets of a live event are of use while it is played, and its next run begins without those of the last one.
 * So they are sold then alone, and what was paid in its last minute is handed over when it comes again.
 */
export function isTimeFor(rewards: readonly RewardItem[], { events: runs, clock }: World): boolean {
  const now = clock.now();
  const isPlayed = (event: number) =>
    runs.some(({ type, startTime, endTime }) => type === event && startTime <= now && now < endTime);
  return rewards.every(({ type }) => {
    const event = events.get(resourceOfReward(type) ?? -1);
    return event === undefined || isPlayed(event);
  });
}
