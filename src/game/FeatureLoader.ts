import { everybody, featuresLoaded } from '#common/Feature';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { downloadPart } from '#framework/assets/downloadPart';
import { startNewlyRegistered } from '#framework/boot/createListed';
import type { IGame } from '#framework/boot/IGame';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import type { LaterFeature } from './LaterFeature';

/** Time between two checks for features that the player needs. */
const CHECK_SECONDS = 5;
/** Sent after a check has loaded features, so that the entrances and the order bar are updated. */
const UPDATE_EVENTS = [EventName.UPDATE_BUTTONS, EventName.REFRESH_TASK_TEMP_VIEW];

/** Downloads the code of features when the player needs them. Failed downloads are repeated at the next check. */
export class FeatureLoader {
  private isLoading = false;

  constructor(private unloaded: readonly LaterFeature[]) {}

  /**
   * Starts to download the features that every player needs. Ignores errors, because `loadNeeded` repeats failed
   * downloads.
   */
  loadAhead(): void {
    for (const { feature, load } of this.unloaded) if (feature.concerns === everybody) load().catch(() => undefined);
  }

  /** Checks regularly whether a new level or event needs more features. Loads and starts them. */
  startChecks(game: IGame): void {
    Entry.getManager(TimerManager)?.loopCall(CHECK_SECONDS, CHECK_SECONDS, async () => {
      const entry = Entry.instance;
      if (!(await this.loadNeeded()) || !entry) return;
      startNewlyRegistered(entry, game);
      featuresLoaded.emit();
      for (const event of UPDATE_EVENTS) Entry.getManager(EventManager)?.dispatchEvent(event);
    });
  }

  /** Loads the features that the player needs now. Returns true if new ones were loaded. */
  async loadNeeded(): Promise<boolean> {
    const save = PlayerManager.instance?.userData;
    if (!save || this.isLoading) return false;
    const due = this.unloaded.filter((each) => isNeeded(each, save));
    if (!due.length) return false;
    this.isLoading = true;
    const loadedFeatures = await Promise.all(due.map(loadFeature));
    this.isLoading = false;
    this.unloaded = this.unloaded.filter((each) => !loadedFeatures.includes(each));
    return loadedFeatures.some((each) => each !== undefined);
  }
}

/**
 * True if the player needs the feature, or if the check fails. An unneeded feature does less harm than a missing one.
 */
function isNeeded({ name, feature }: LaterFeature, save: UserDataModel): boolean {
  try {
    return feature.concerns(save);
  } catch (error) {
    Logger.error(`The check whether the player needs the feature "${name}" has failed.`, error);
    return true;
  }
}

async function loadFeature(feature: LaterFeature): Promise<LaterFeature | undefined> {
  try {
    await downloadPart(() => feature.load());
    return feature;
  } catch (error) {
    Logger.warn(`The feature "${feature.name}" could not be loaded.`, error);
    return undefined;
  }
}
