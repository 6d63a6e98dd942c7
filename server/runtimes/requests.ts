import { club } from './club';
import { drama } from './drama';
import { referrals } from './referrals';
import { reminders } from './reminders';
import { platformRewards } from './rewards';

/** Request handlers for features of runtimes such as WeChat. */
export const runtimes = [...reminders, ...referrals, ...club, ...drama, ...platformRewards];
