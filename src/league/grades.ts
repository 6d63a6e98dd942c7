import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { RankRewardModel } from '#config/generated/models';
import { clamp } from '#engine/math';
import { i18nManager } from '#framework/i18nManager';
import type { RewardItem } from '#schema/pb';

import { GROUP_SIZE } from './road';

/* What the places of the league mean in each grade. */

export const FIRST_GRADE = 1;
export const LAST_GRADE = 10;

/** Where the end of the week leads from a place, as the table counts it. */
export enum Zone {
  Up = 1,
  Keep = 2,
  Down = 3,
}

/** One that is not known yet counts as the first. */
export const validGrade = (grade: number): number => clamp(grade, FIRST_GRADE, LAST_GRADE);

export const nameOfGrade = (grade: number): string => i18nManager.getLabel(`league_${validGrade(grade)}`);

const rowAt = (grade: number, place: number): RankRewardModel | undefined =>
  RankRewardModel.modelsArray.find(
    (row) => row.grade === validGrade(grade) && row.numberMin <= place && place <= row.numberMax,
  );

/** Without a place there is none. */
export const zoneOf = (grade: number, place: number): Zone | undefined => rowAt(grade, place)?.upgradeJudge;

/** How many places lead there. */
export const countPlaces = (grade: number, zone: Zone): number =>
  Array.from({ length: GROUP_SIZE }, (_, i) => i + 1).filter((place) => zoneOf(grade, place) === zone).length;

export function rewardsOfPlace(grade: number, place: number): readonly RewardItem[] {
  const row = rowAt(grade, place);
  return row ? FunctionsUtils.convertConfigPropsToPbDatas(row.reward) : [];
}

/** Which of the five chests; the wooden one is for those who are far from the next grade. */
export function chestOf(grade: number, place: number): number {
  if (place <= 3) return place;
  const isEdge = grade === FIRST_GRADE || grade === LAST_GRADE;
  return place < (isEdge ? 7 : 10) ? 4 : 5;
}

/** Large numbers in ten thousands. */
export const shortStars = (stars: number): string =>
  stars >= 100_000 ? `${Math.floor(stars / 10_000)}W` : String(stars);
