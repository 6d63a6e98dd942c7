import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/PrefUtils';
import type { EnActivityType } from '#schema/pb';
import type {} from '../ActivityManager';
import type { Seen } from './Seen';

/** A page that a player needs to see once in each run of an event; this device remembers it. */
export class SeenInRun implements Seen {
  constructor(
    private readonly key: string,
    private readonly event: EnActivityType,
  ) {}

  /** Without a run there is nothing to see. */
  get isSeen(): boolean {
    const { run } = this;
    return run === undefined || PrefUtils.getBool(this.key + run);
  }

  mark(): void {
    const { run } = this;
    if (run !== undefined) PrefUtils.setBool(this.key + run, true);
  }

  private get run(): number | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.event)?.id;
  }
}
