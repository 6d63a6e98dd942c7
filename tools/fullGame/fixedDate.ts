import { calendarDay } from './calendarDay';

/*
 * Sets the date of tests to about five weeks before a start of the event calendar, so that they don't depend on the
 * real date.
 */

const { now } = Date;
const offset = calendarDay(-35) - now();
Date.now = () => now() + offset;
