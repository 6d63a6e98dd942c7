import { i18nManager } from '#framework/i18nManager';
import { TickManager } from '#framework/TickManager';

const DAY = 86_400;
/** Seconds of a Monday during which the results of the week before are on show. */
const RESULTS_SECONDS = 18_000;

const sinceMonday = (): number => TickManager.timestamp - TickManager.weekStartTime();

export const isShowingResults = (): boolean => sinceMonday() <= RESULTS_SECONDS;

/** Regions are changed on Mondays, after the results. */
export const canChangeRegion = (): boolean => sinceMonday() > RESULTS_SECONDS && sinceMonday() < DAY - 1;

/** What is left of the week, in words. */
export const timeLeftText = (): string =>
  isShowingResults()
    ? i18nManager.getLabel('league_settling')
    : TickManager.formatActivityButtonTime(TickManager.weekEndTime() - TickManager.timestamp);
