import { i18nManager } from '#framework/i18nManager';
import { TickManager } from '#framework/TickManager';

const DAY = 86_400;
/** Seconds of a Monday during which the results of the week before are on show. */
const RESULTS = 18_000;

const sinceMonday = (): number => TickManager.timestamp - TickManager.weekStartTime();

export const isSettling = (): boolean => sinceMonday() <= RESULTS;

/** Regions are changed on Mondays, after the results. */
export const canMove = (): boolean => sinceMonday() > RESULTS && sinceMonday() < DAY - 1;

/** What is left of the week, in words. */
export const timeLeft = (): string =>
  isSettling()
    ? i18nManager.getLabel('league_settling')
    : TickManager.formatActivityButtonTime(TickManager.weekEndTime() - TickManager.timestamp);
