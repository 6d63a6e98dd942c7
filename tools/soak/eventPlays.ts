import { ActivityManager } from '#activity/ActivityManager';
import type { EventPlay, EventPlayContext, ProgressReport } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { EnActivityType } from '#schema/pb';

const files = import.meta.glob<string>('../../src/**/feature.ts', { query: '?raw', import: 'default', eager: true });
const plays = import.meta.glob<{ readonly play: EventPlay }>('../../src/**/play.ts');
const ROOT = '../../src/';

/** Returns the folders in src whose feature.ts names this event. */
export const foldersOf = (event: EnActivityType): string[] =>
  Object.entries(files)
    .filter(([, text]) => text.includes(`.${EnActivityType[event]}`))
    .map(([file]) => file.slice(ROOT.length, -'/feature.ts'.length));

/** Events for which there is a bot. */
export const playedEvents: readonly EnActivityType[] = Object.entries(files)
  .filter(([file]) => file.replace('feature.ts', 'play.ts') in plays)
  .flatMap(([, text]) => [...text.matchAll(/EnActivityType\.(\w+)/g)])
  .map(([, name]) => EnActivityType[name as keyof typeof EnActivityType]);

/**
 * Returns functions that load the bots of an event. Call them only when the event is available, because they also load
 * its code.
 */
export const playsOf = (event: EnActivityType): (() => Promise<EventPlay>)[] =>
  foldersOf(event).flatMap((folder) => {
    const load = plays[`${ROOT}${folder}/play.ts`];
    return load ? async () => (await load()).play : [];
  });

/** Plays all open events for which there is a bot. Returns the player's progress in each of them. */
export async function playOpenEvents(run: EventPlayContext): Promise<ReadonlyMap<string, ProgressReport>> {
  const runs = Entry.getManager(ActivityManager);
  const reached = new Map<string, ProgressReport>();
  for (const event of playedEvents.filter((each) => runs?.isActivityOpen(each))) {
    const name = runs?.getActivityByType(event)?.activityName ?? EnActivityType[event];
    for (const load of playsOf(event)) reached.set(name, { ...reached.get(name), ...(await (await load())(run)) });
  }
  return reached;
}
