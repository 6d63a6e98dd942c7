import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';

const DAY = 86_400;
/** The results of last week are shown for this long, from the start of Monday. */
const RESULTS_SECONDS = 18_000;

const sinceMonday = (): number => TickManager.timestamp - TickManager.weekStartTime();

export const isShowingResults = (): boolean => sinceMonday() <= RESULTS_SECONDS;

/** True if the player can change their region: on Mondays, after the results. */
export const canChangeRegion = (): boolean => sinceMonday() > RESULTS_SECONDS && sinceMonday() < DAY - 1;

/**
 * Returns the text of the countdown: the time left in this week. While the results of last week are shown, returns a
 * fixed text instead.
 */
export const timeLeftText = (): string =>
  isShowingResults()
    ? i18nManager.getLabel('league_settling')
    : TickManager.formatActivityButtonTime(TickManager.weekEndTime() - TickManager.timestamp);
