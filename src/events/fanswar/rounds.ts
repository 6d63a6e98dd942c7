import { FansWarRoudModel, PackArrayModel } from '#config/generated/models';
import { GameUtils } from '#framework/GameUtils';

/** Rounds in the order of their table; behind its end those that are marked for it take turns. */
export function roundAt(index: number): FansWarRoudModel | undefined {
  const rows = FansWarRoudModel.modelsArray;
  if (index < rows.length) return rows[Math.max(0, index)];
  const loops = rows.filter(({ loop }) => loop === 1);
  return loops[(index - rows.length) % loops.length] ?? rows[0];
}

/** Seconds until a rival is found. */
export function matchingTime(): number {
  const [least, most] = PackArrayModel.getModelById('9990046')?.unlockprice.map(Number) ?? [];
  return least === undefined || most === undefined ? 3 : GameUtils.randomInt(least, most + 1);
}

const within = (range: readonly number[], draw: (low: number, high: number) => number): number => {
  const [low, high] = range;
  return range.length === 2 && low !== undefined && high !== undefined ? draw(low, high) : 1;
};

const randomBetween = (low: number, high: number) => low + Math.random() * (high - low);

/** What the rival wins in a minute, counted in merges: the faster the player, the faster he. */
export function opponentMerges(round: FansWarRoudModel, gains: number, isDecided: boolean): number {
  if (isDecided) return round.aiFactorC;
  const base = within(round.aiFactorA, (low, high) => GameUtils.randomInt(low, high));
  return Math.floor(base + gains * within(round.aiFactorB, randomBetween));
}

/** A rival has about as many fans as the player. */
export function opponentFans(round: FansWarRoudModel | undefined, fans: number, step: number): number {
  const [low = 0, high = 0] = round?.enemyFansRange ?? [];
  return step * Math.floor(Math.max(0, fans * (1 + randomBetween(low, high))) / step);
}
