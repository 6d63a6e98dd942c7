import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Bot: spends its beans on draws, and breaks the pig each time it finds the hammer. */
export const play: EventPlay = () => {
  const pig = Entry.getController('GoldenPigController');
  const data = pig?.activityData;
  if (!pig || !data) throw new Error('There is no GoldenPigController, or it has no saved data.');
  do pig.getLotteryReward();
  while (pig.lotteryReward() !== undefined);
  return { pigs: data.loop, cards: data.times, beans: pig.beans };
};
