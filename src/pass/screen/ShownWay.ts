import { PrefUtils } from '#framework/PrefUtils';
import type { BasePassCardViewController } from '../BasePassCardViewController';

/** Where the player stood on a pass when he saw it last. */
export interface Shown {
  readonly level: number;
  /** Earned and bought points. */
  readonly exp: number;
}

const START: Shown = { level: 1, exp: 0 };

/** By the run. */
const sinceStart = new Map<string, Shown>();

/** What was reached when the game begins counts as shown, unless this device has kept what was. */
export function noteShown(run: string, shown: Shown): void {
  sinceStart.set(run, shown);
}

/** How far a climbing screen has shown the way: from there its figure climbs on. */
export class ShownWay {
  constructor(private readonly rules: BasePassCardViewController) {}

  /** Never further than the player has come, whatever was kept. */
  get last(): Shown {
    const { rules, key } = this;
    const known = key ? read(key) : (sinceStart.get(rules.runId) ?? START);
    return known.level > rules.reached ? START : known;
  }

  /** The player has seen it all. */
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
