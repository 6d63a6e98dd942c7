import { club } from './club';
import { drama } from './drama';
import { referrals } from './referrals';
import { reminders } from './reminders';
import { platformRewards } from './rewards';

/** What the runtimes of mini games offer around the game. */
export const runtimes = [...reminders, ...referrals, ...club, ...drama, ...platformRewards];
