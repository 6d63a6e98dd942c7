import { PrefUtils } from '#framework/PrefUtils';
import type { BasePassCardViewController } from '../BasePassCardViewController';

/** Progress on a pass when the player last saw it. */
export interface Shown {
  readonly level: number;
  /** Earned and bought points. */
  readonly exp: number;
}

const START: Shown = { level: 1, exp: 0 };

/** Progress by event run, for passes that don't store it on the device. */
const sinceStart = new Map<string, Shown>();

/** Stores the progress that the player has seen. Called at the start of the game, so older levels are not animated. */
export function noteShown(run: string, shown: Shown): void {
  sinceStart.set(run, shown);
}

/** Reads and stores the last progress that `ClimbingPassView` has shown. */
export class ShownWay {
  constructor(private readonly rules: BasePassCardViewController) {}

  /**
   * Progress when the player last saw the page. Starts again at level 1 if the stored level is higher than the real
   * one.
   */
  get last(): Shown {
    const { rules, key } = this;
    const known = key ? read(key) : (sinceStart.get(rules.runId) ?? START);
    return known.level > rules.reached ? START : known;
  }

  /** Stores the current progress as seen. */
  catchUp(): void {
    const { rules, key } = this;
    const now: Shown = { level: rules.reached, exp: rules.getAllPassCardExp() };
    if (key) PrefUtils.setObject(key, now);
    else noteShown(rules.runId, now);
  }

  private get key(): string | undefined {
    const name = this.rules.look?.climb?.keptAs;
    return name && name + this.rules.runId;
  }
}

function read(key: string): Shown {
  const { level, exp } = PrefUtils.getObject<Shown>(key);
  return { level: Number(level) || 1, exp: Number(exp) || 0 };
}
