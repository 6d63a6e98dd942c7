import { everybody, featuresLoaded } from '#common/Feature';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { startNewlyRegistered } from '#framework/boot/createListed';
import { downloadPart } from '#framework/downloadPart';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import type { IGame } from '#framework/IGame';
import { Logger } from '#framework/Logger';
import { TimerManager } from '#framework/TimerManager';
import type { LaterFeature } from './LaterFeature';

/** Seconds between two looks during play. */
const INTERVAL = 5;
/** Told after new features have come: whoever shows entrances draws them anew. */
const ENTRANCES = [EventName.UPDATE_BUTTONS, EventName.REFRESH_TASK_TEMP_VIEW];

/** Downloads the code of features as soon as they concern the player; what does not come is tried with the next look. */
export class FeatureLoader {
  private isLoading = false;

  constructor(private waiting: readonly LaterFeature[]) {}

  /** Features that everybody has begin to load during the login. One whose download fails then is loaded by `look`. */
  loadAhead(): void {
    for (const { feature, load } of this.waiting) if (feature.concerns === everybody) load().catch(() => undefined);
  }

  /** From now on a new level or an event that opens brings its features, and they take part at once. */
  follow(game: IGame): void {
    Entry.getManager(TimerManager)?.loopCall(INTERVAL, INTERVAL, async () => {
      const entry = Entry.instance;
      if (!(await this.look()) || !entry) return;
      startNewlyRegistered(entry, game);
      featuresLoaded.emit();
      for (const event of ENTRANCES) Entry.getManager(EventManager)?.dispatchEvent(event);
    });
  }

  /** True when something new has come. */
  async look(): Promise<boolean> {
    const save = PlayerManager.instance?.userData;
    if (!save || this.isLoading) return false;
    const due = this.waiting.filter((each) => concerns(each, save));
    if (!due.length) return false;
    this.isLoading = true;
    const came = await Promise.all(due.map(load));
    this.isLoading = false;
    this.waiting = this.waiting.filter((each) => !came.includes(each));
    return came.some((each) => each !== undefined);
  }
}

/** A feature whose `concerns` fails is loaded: better one too many than one that is missing. */
function concerns({ name, feature }: LaterFeature, save: UserDataModel): boolean {
  try {
    return feature.concerns(save);
  } catch (error) {
    Logger.error(`Whether "${name}" concerns the player could not be told.`, error);
    return true;
  }
}

async function load(feature: LaterFeature): Promise<LaterFeature | undefined> {
  try {
    await downloadPart(() => feature.load());
    return feature;
  } catch (error) {
    Logger.warn(`The feature "${feature.name}" did not come.`, error);
    return undefined;
  }
}
