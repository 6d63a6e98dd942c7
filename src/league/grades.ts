import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { RankRewardModel } from '#config/generated/models';
import { clamp } from '#engine/math';
import { i18nManager } from '#framework/texts/i18nManager';
import type { RewardItem } from '#schema/pb';

import { GROUP_SIZE } from './road';

/* This file finds the reward and the grade change for each place in a group of the league. */

export const FIRST_GRADE = 1;
export const LAST_GRADE = 10;

/**
 * How a player's grade changes at the end of a week. The values are those of the column `upgradeJudge` in the table
 * "rankRewards".
 */
export enum Zone {
  Up = 1,
  Keep = 2,
  Down = 3,
}

/**
 * Limits a grade to the range from `FIRST_GRADE` to `LAST_GRADE`. So an unknown grade, which is 0, becomes the first
 * grade.
 */
export const validGrade = (grade: number): number => clamp(grade, FIRST_GRADE, LAST_GRADE);

export const nameOfGrade = (grade: number): string => i18nManager.getLabel(`league_${validGrade(grade)}`);

const rowAt = (grade: number, place: number): RankRewardModel | undefined =>
  RankRewardModel.modelsArray.find(
    (row) => row.grade === validGrade(grade) && row.numberMin <= place && place <= row.numberMax,
  );

/**
 * Returns how the grade of the player at `place` changes at the end of the week. undefined if a group has no such
 * place.
 */
export const zoneOf = (grade: number, place: number): Zone | undefined => rowAt(grade, place)?.upgradeJudge;

export const countPlaces = (grade: number, zone: Zone): number =>
  Array.from({ length: GROUP_SIZE }, (_, i) => i + 1).filter((place) => zoneOf(grade, place) === zone).length;

export function rewardsOfPlace(grade: number, place: number): readonly RewardItem[] {
  const row = rowAt(grade, place);
  return row ? FunctionsUtils.convertConfigPropsToPbDatas(row.reward) : [];
}

/**
 * Returns the number of the chest for a place: 1 to 3 for the first three places, 4 for the next ones, 5 for the rest.
 */
export function chestOf(grade: number, place: number): number {
  if (place <= 3) return place;
  const isEdge = grade === FIRST_GRADE || grade === LAST_GRADE;
  return place < (isEdge ? 7 : 10) ? 4 : 5;
}

/** Returns the number of stars as text. From 100,000 on, it is shortened to units of 10,000: 123,456 becomes "12W". */
export const shortStars = (stars: number): string =>
  stars >= 100_000 ? `${Math.floor(stars / 10_000)}W` : String(stars);
