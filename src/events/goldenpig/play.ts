import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Draws while there are enough beans, and breaks each pig for which the hammer was found. */
export const play: EventPlay = () => {
  const pig = Entry.getController('GoldenPigController');
  const data = pig?.activityData;
  if (!pig || !data) throw new Error('There is no GoldenPigController, or it has no saved data.');
  do pig.getLotteryReward();
  while (pig.lotteryReward() !== undefined);
  return { pigs: data.loop, cards: data.times, beans: pig.beans };
};
