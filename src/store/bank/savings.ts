import { BankModel } from '#config/generated/models';
import type { Bank, BankData } from '#schema/pb';

/* How full a bank is, and which levels there are. */

type Saved = Pick<BankData, 'value' | 'configData'>;

/** 0 to 1: half of the way leads to the diamonds from which on the bank can be bought, the other half to its cap. */
export function progressOf({ value = 0, configData }: Saved): number {
  const { buyScore = 0, limitScore = 0 } = configData ?? {};
  if (!buyScore || limitScore <= buyScore) return 0;
  if (value < buyScore) return (0.5 * value) / buyScore;
  return 0.5 + (0.5 * (value - buyScore)) / (limitScore - buyScore);
}

/** 0 is empty, 4 is full: the pigs look accordingly. */
export function getProgressIdx(progress: number): number {
  const quarter = Math.floor(progress / 0.25);
  return progress > 0 ? Math.max(1, quarter) : quarter;
}

export const isFull = ({ value = 0, configData }: Saved): boolean => value >= (configData?.limitScore ?? Infinity);
export const canBuy = ({ value = 0, configData }: Saved): boolean => value >= (configData?.buyScore ?? Infinity);

/** An order that pays stars saves by them, any other a fixed amount. */
export function savingsFor(stars: number, { rate = 1, defaultScore = 0 }: Partial<Bank>): number {
  return stars > 0 ? Math.max(1, Math.floor((stars * 10) / rate)) : defaultScore;
}

export const getLevelConfig = (level: number): BankModel | undefined =>
  BankModel.modelsArray.find((row) => row.level === level);

const levels = () => BankModel.modelsArray.map(({ level }) => level);
export const getMinLevel = (): number => (levels().length ? Math.min(...levels()) : 0);
export const getMaxLevel = (): number => (levels().length ? Math.max(...levels()) : 0);

/** Where somebody begins who spends so much. */
export function firstLevelFor(payTag: string): BankModel | undefined {
  const own = payTag ? BankModel.modelsArray.find(({ userTag }) => userTag === payTag) : undefined;
  return own ?? getLevelConfig(getMinLevel());
}

/** How the small pig looks, as its figure calls it: standing there, and when something falls in. */
export const pigIdle = (progress: number): string => `Idle${getProgressIdx(progress)}`;
export const pigHit = (progress: number): string => `Hit${Math.min(3, getProgressIdx(progress))}`;
