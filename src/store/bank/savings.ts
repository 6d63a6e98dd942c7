import { BankModel } from '#config/generated/models';
import type { Bank, BankData } from '#schema/pb';

/* Calculations for the progress and the levels of the piggy bank. */

type Saved = Pick<BankData, 'value' | 'configData'>;

/** Progress of the bar from 0 to 1. At 0.5 the piggy bank can be bought, at 1 it is full. */
export function progressOf({ value = 0, configData }: Saved): number {
  const { buyScore = 0, limitScore = 0 } = configData ?? {};
  if (!buyScore || limitScore <= buyScore) return 0;
  if (value < buyScore) return (0.5 * value) / buyScore;
  return 0.5 + (0.5 * (value - buyScore)) / (limitScore - buyScore);
}

/** Number of the pig's animation, from 0 (empty) to 4 (full). */
export function getProgressIdx(progress: number): number {
  const quarter = Math.floor(progress / 0.25);
  return progress > 0 ? Math.max(1, quarter) : quarter;
}

export const isFull = ({ value = 0, configData }: Saved): boolean => value >= (configData?.limitScore ?? Infinity);
export const canBuy = ({ value = 0, configData }: Saved): boolean => value >= (configData?.buyScore ?? Infinity);

/**
 * Returns how many diamonds an order adds to the piggy bank. This depends on its stars. An order without stars adds a
 * fixed amount.
 */
export function savingsFor(stars: number, { rate = 1, defaultScore = 0 }: Partial<Bank>): number {
  return stars > 0 ? Math.max(1, Math.floor((stars * 10) / rate)) : defaultScore;
}

export const getLevelConfig = (level: number): BankModel | undefined =>
  BankModel.modelsArray.find((row) => row.level === level);

const levels = () => BankModel.modelsArray.map(({ level }) => level);
export const getMinLevel = (): number => (levels().length ? Math.min(...levels()) : 0);
export const getMaxLevel = (): number => (levels().length ? Math.max(...levels()) : 0);

/** Returns the level at which the piggy bank starts for players with this pay tag. */
export function firstLevelFor(payTag: string): BankModel | undefined {
  const own = payTag ? BankModel.modelsArray.find(({ userTag }) => userTag === payTag) : undefined;
  return own ?? getLevelConfig(getMinLevel());
}

/** Name of the small pig's idle animation for a progress from 0 to 1. */
export const pigIdle = (progress: number): string => `Idle${getProgressIdx(progress)}`;
export const pigHit = (progress: number): string => `Hit${Math.min(3, getProgressIdx(progress))}`;
