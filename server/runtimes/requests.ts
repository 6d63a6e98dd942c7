import { club } from './club';
import { drama } from './drama';
import { referrals } from './referrals';
import { reminders } from './reminders';
import { platformRewards } from './rewards';

/** Requests for functions of mini games outside the game, such as reminders. */
export const runtimes = [...reminders, ...referrals, ...club, ...drama, ...platformRewards];
