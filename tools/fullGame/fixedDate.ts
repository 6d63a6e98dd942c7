import { calendarDay } from './calendarDay';

/*
 * Rules are proved on the same day, whatever the machine's date is. Saves are made then, and their players come back when
 * the calendar begins, five weeks later.
 */

const { now } = Date;
const offset = calendarDay(-35) - now();
Date.now = () => now() + offset;
