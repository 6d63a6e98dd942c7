import { BoardController } from '#board/registry/BoardController';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import type { SkyController } from './SkyController';

export enum RainbowType {
  NONE,
  /** A rainbow that can appear in the first race of an event run. */
  FIRST,
  /** A rainbow that can appear for the player in the last place, if the race takes long. */
  ENCOURAGE,
  /** A rainbow that can appear for a player in one of the last two places, with 50 to 75 % of the needed points. */
  EXCITE,
  /**
   * A rainbow that can appear when the player has at least 75 % of the needed points. The less energy the player has,
   * the more likely it is.
   */
  PAY,
}

/** Value of `rainbowEndTime` after the player has finished the race while a rainbow was visible. */
export const RAINBOW_CAUGHT = -1;
const FIRST_RAINBOW_POINTS = 100;

/**
 * Chance of a rainbow in percent: the base value, the decrease for each earlier rainbow of the day, and the increase
 * for each rank below the first.
 */
interface Chance {
  readonly base: number;
  readonly perTime: number;
  readonly perPlace: number;
}

/** Returns the rainbow that appears now and its duration in seconds, or undefined if none appears. */
export function drawRainbow({ record, stage, target }: SkyController) {
  if (!record || !target) return undefined;
  const missing = Math.max(0, target - record.currentScore);
  const done = record.currentScore / target;
  const isFast = TickManager.timestamp - record.matchStartTime <= (stage?.basictime || 100);
  const isDrawn = ({ base, perTime, perPlace }: Chance, more = 0) =>
    Math.random() * 100 <= base + record.rank * perPlace + more - record.rainbowTriggerTimes * perTime;
  if (record.biStage === 1 && missing <= FIRST_RAINBOW_POINTS && !record.rainbowRookie)
    return { type: RainbowType.FIRST, seconds: packNumber('firstRainbowTime') };
  if (!record.rainbowEncourageTrigger && record.rank > 3 && done >= 0.1 && !isFast)
    return { type: RainbowType.ENCOURAGE, seconds: stage?.countdown || 300 };
  const excite = {
    base: packNumber('rainbowChance'),
    perPlace: packNumber('rainbowPerPlace'),
    perTime: packNumber('rainbowPerTime'),
  };
  if (done >= 0.5 && done < 0.75 && record.rank > 2 && isFast && isDrawn(excite))
    return { type: RainbowType.EXCITE, seconds: Math.floor(missing / packNumber('rainbowPointsPerSecond')) };
  const pay = {
    base: packNumber('paidRainbowChance'),
    perTime: packNumber('paidRainbowPerTime'),
    perPlace: packNumber('paidRainbowPerPlace'),
  };
  const energy = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0;
  if (done >= 0.75 && isFast && isDrawn(pay, (missing - energy) * packNumber('paidRainbowPerPoint')))
    return { type: RainbowType.PAY, seconds: Math.floor(missing / packNumber('paidRainbowPointsPerSecond')) };
  return undefined;
}

/**
 * Decides when to check whether a rainbow appears: each time the player has been at the board for a while without
 * leaving it.
 */
export class RainbowClock {
  private secondsAtBoard = 0;

  /** Must be called once a second. Returns true when the next check is due. */
  tick(): boolean {
    if (!BoardController.inTabBoardView()) this.secondsAtBoard = 0;
    else if (++this.secondsAtBoard >= packNumber('rainbowPause')) {
      this.secondsAtBoard = 0;
      return true;
    }
    return false;
  }
}
