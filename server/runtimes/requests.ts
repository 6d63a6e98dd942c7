import { club } from './club';
import { referrals } from './referrals';
import { reminders } from './reminders';

/** Request handlers for features of runtimes such as WeChat. */
export const runtimes = [...reminders, ...referrals, ...club];
