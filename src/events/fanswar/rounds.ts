import { FansWarRoudModel, PackArrayModel } from '#config/generated/models';
import { GameUtils } from '#framework/utils/GameUtils';

/** Returns a round of the table. After the last row, the rows with `loop` = 1 repeat. */
export function roundAt(index: number): FansWarRoudModel | undefined {
  const rows = FansWarRoudModel.modelsArray;
  if (index < rows.length) return rows[Math.max(0, index)];
  const loops = rows.filter(({ loop }) => loop === 1);
  return loops[(index - rows.length) % loops.length] ?? rows[0];
}

/** Random number of seconds until an opponent is found. */
export function matchingTime(): number {
  const [least, most] = PackArrayModel.getModelById('9990046')?.unlockprice.map(Number) ?? [];
  return least === undefined || most === undefined ? 3 : GameUtils.randomInt(least, most + 1);
}

const randomInRange = (range: readonly number[], draw: (low: number, high: number) => number): number => {
  const [low, high] = range;
  return range.length === 2 && low !== undefined && high !== undefined ? draw(low, high) : 1;
};

const randomBetween = (low: number, high: number) => low + Math.random() * (high - low);

/**
 * Returns how many merges the opponent makes in a minute. The number is fixed if one side has more than half of the
 * round's fans (`isDecided`). Otherwise it depends on chance and on `gains`: how often the player has recently won
 * fans.
 */
export function opponentMerges(round: FansWarRoudModel, gains: number, isDecided: boolean): number {
  if (isDecided) return round.aiFactorC;
  const base = randomInRange(round.aiFactorA, (low, high) => GameUtils.randomInt(low, high));
  return Math.floor(base + gains * randomInRange(round.aiFactorB, randomBetween));
}

/** Returns the opponent's total number of fans, which is close to that of the player. */
export function opponentFans(round: FansWarRoudModel | undefined, fans: number, step: number): number {
  const [low = 0, high = 0] = round?.enemyFansRange ?? [];
  return step * Math.floor(Math.max(0, fans * (1 + randomBetween(low, high))) / step);
}
