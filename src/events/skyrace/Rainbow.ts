import { BoardController } from '#board/registry/BoardController';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import type { SkyController } from './SkyController';

export enum RainbowType {
  NONE,
  /** Everybody sees one in his first race. */
  FIRST,
  /** For the last one, who has flown for long. */
  ENCOURAGE,
  EXCITE,
  PAY,
}

/** It is -1 from the finish on: the race was won under the rainbow. */
export const CAUGHT = -1;
const FIRST_WITHIN = 100;

/** How luck is counted: percent at first, and for each rainbow of the day and each place behind the first. */
interface Luck {
  readonly base: number;
  readonly perTime: number;
  readonly perPlace: number;
}

/** Which rainbow rises over the player now, and for how many seconds. */
export function drawRainbow({ record, stage, target }: SkyController) {
  if (!record || !target) return undefined;
  const missing = Math.max(0, target - record.currentScore);
  const done = record.currentScore / target;
  const isFast = TickManager.timestamp - record.matchStartTime <= (stage?.basictime || 100);
  const wins = ({ base, perTime, perPlace }: Luck, more = 0) =>
    Math.random() * 100 <= base + record.rank * perPlace + more - record.rainbowTriggerTimes * perTime;
  if (record.biStage === 1 && missing <= FIRST_WITHIN && !record.rainbowRookie)
    return { type: RainbowType.FIRST, seconds: packNumber('firstRainbowTime') };
  if (!record.rainbowEncourageTrigger && record.rank > 3 && done >= 0.1 && !isFast)
    return { type: RainbowType.ENCOURAGE, seconds: stage?.countdown || 300 };
  const excite = {
    base: packNumber('rainbowLuck'),
    perPlace: packNumber('rainbowPerPlace'),
    perTime: packNumber('rainbowPerTime'),
  };
  if (done >= 0.5 && done < 0.75 && record.rank > 2 && isFast && wins(excite))
    return { type: RainbowType.EXCITE, seconds: Math.floor(missing / packNumber('rainbowPace')) };
  const pay = {
    base: packNumber('paidRainbowLuck'),
    perTime: packNumber('paidRainbowPerTime'),
    perPlace: packNumber('paidRainbowPerPlace'),
  };
  const energy = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0;
  if (done >= 0.75 && isFast && wins(pay, (missing - energy) * packNumber('paidRainbowPerPoint')))
    return { type: RainbowType.PAY, seconds: Math.floor(missing / packNumber('paidRainbowPace')) };
  return undefined;
}

/** Counts the seconds at the board until another rainbow may come. */
export class RainbowClock {
  private waited = 0;

  /** Once a second; true when it is time to look. */
  tick(): boolean {
    if (!BoardController.inTabBoardView()) this.waited = 0;
    else if (++this.waited >= packNumber('rainbowPause')) {
      this.waited = 0;
      return true;
    }
    return false;
  }
}
