import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { isRegionTime, isResultTime } from './leagueMonday';

export const isShowingResults = (): boolean => isResultTime(TickManager.timestamp);

export const canChangeRegion = (): boolean => isRegionTime(TickManager.timestamp);

/**
 * Returns the text of the countdown: the time left in this week. While the results of last week are shown, returns a
 * fixed text instead.
 */
export const timeLeftText = (): string =>
  isShowingResults()
    ? i18nManager.getLabel('league_settling')
    : TickManager.formatActivityButtonTime(TickManager.weekEndTime() - TickManager.timestamp);
