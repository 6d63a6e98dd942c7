import type {} from '#activity/ActivityManager';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { EnActivityType } from '#schema/pb';
import type { SeenFlag } from './SeenFlag';

/** Remembers on this device whether the player has seen a page in the current event run. */
export class SeenInRun implements SeenFlag {
  constructor(
    private readonly key: string,
    private readonly event: EnActivityType,
  ) {}

  /** True if the player has seen the page, or if there is no event run and so nothing to show. */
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
