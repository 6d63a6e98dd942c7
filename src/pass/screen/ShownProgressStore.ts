import { PrefUtils } from '#framework/host/PrefUtils';
import type { BasePassCardViewController } from '../BasePassCardViewController';

/** Progress in a pass that needs no animation any more, because it counts as seen. */
export interface ShownProgress {
  readonly level: number;
  /** Earned and bought points. */
  readonly exp: number;
}

const START_PROGRESS: ShownProgress = { level: 1, exp: 0 };

/** Progress by event run, until the game closes. */
const progressByRun = new Map<string, ShownProgress>();

/** Records that this progress counts as seen. Forgotten when the game closes. */
export function saveShownProgress(run: string, shown: ShownProgress): void {
  progressByRun.set(run, shown);
}

/** Stores where the next animation of `ClimbingPassView` starts. */
export class ShownProgressStore {
  constructor(private readonly rules: BasePassCardViewController) {}

  /**
   * Progress at which the next animation of the figure starts. This is level 1 if the stored level is higher than the
   * real one.
   */
  get last(): ShownProgress {
    const { rules, key } = this;
    const known = key ? read(key) : (progressByRun.get(rules.runId) ?? START_PROGRESS);
    return known.level > rules.reachedLevels ? START_PROGRESS : known;
  }

  saveCurrent(): void {
    const { rules, key } = this;
    const now: ShownProgress = { level: rules.reachedLevels, exp: rules.getAllPassCardExp() };
    if (key) PrefUtils.setObject(key, now);
    else saveShownProgress(rules.runId, now);
  }

  private get key(): string | undefined {
    const name = this.rules.look?.climb?.progressKeyPrefix;
    return name && name + this.rules.runId;
  }
}

function read(key: string): ShownProgress {
  const { level, exp } = PrefUtils.getObject<ShownProgress>(key);
  return { level: Number(level) || 1, exp: Number(exp) || 0 };
}
