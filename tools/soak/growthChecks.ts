import { encodeParts, joinParts } from '#data/saveBytes';
import { OPERATION_LOG_PART, partsOf } from '#data/saveParts';
import type { UserDataModel } from '#data/UserDataModel';
import { engine } from '#engine/Engine';
import { lifecycle } from '#engine/lifecycle';
import { EventManager } from '#framework/EventManager';
import { TickManager } from '#framework/TickManager';

export type Sample = Readonly<Record<string, number>>;

/** All that the game holds at a moment, and that must not pile up while somebody plays. */
export function countGameObjects(save: UserDataModel): Sample {
  let nodes = 0;
  let listeners = 0;
  engine.root.walk((node) => {
    nodes++;
    listeners += node.listenerCount;
  });
  listeners += EventManager.instance?.listenerCount ?? 0;
  const ticks: readonly unknown[] = Reflect.get(TickManager, 'secondListeners');
  // The server books the log of gains and empties it.
  const parts = new Map(encodeParts(partsOf(save.userDataModel)));
  parts.delete(OPERATION_LOG_PART);
  return {
    nodes,
    listeners,
    timers: engine.scheduler.count,
    tweens: engine.tweens.count,
    ticking: ticks.length + lifecycle.runningCount,
    save: joinParts(parts).length,
  };
}

/** How many nodes lie where: their names from the root on, without the numbers of equal ones. */
export function countNodesByPath(): Sample {
  const places: Record<string, number> = {};
  engine.root.walk(({ path }) => {
    const place = path.replace(/\d+/g, '#');
    places[place] = (places[place] ?? 0) + 1;
  });
  return places;
}

/** What there is more of than before, the most of it first. */
export function listIncreases(before: Sample, after: Sample): string[] {
  return Object.entries(after)
    .map(([name, count]) => [name, count - (before[name] ?? 0)] as const)
    .filter(([, more]) => more > 0)
    .sort(([, a], [, b]) => b - a)
    .map(([name, more]) => `+${more} ${name}`);
}

/** What may rise a little for good reasons: the save tells of more and more discoveries. */
const ALLOWED_GROWTH: Sample = { save: 1.25 };

/** A few moving things more or less are chance. */
const ALLOWED_INCREASE = 12;

/**
 * Names what climbs: both its calmest and its usual moments in the last third of a play lie above those of the middle
 * one, so what comes and goes does not count.
 */
export function findGrowth(samples: readonly Sample[], allowedGrowth: Sample = ALLOWED_GROWTH): string[] {
  const third = Math.floor(samples.length / 3);
  const inOrder = (name: string, part: readonly Sample[]) => part.map((each) => each[name] ?? 0).sort((a, b) => a - b);
  return Object.keys(samples[0] ?? {}).filter((name) => {
    const before = inOrder(name, samples.slice(third, -third));
    const after = inOrder(name, samples.slice(-third));
    const rises = (at: number) =>
      (after[at] ?? 0) > (before[at] ?? 0) * (allowedGrowth[name] ?? 1.05) + ALLOWED_INCREASE;
    return rises(0) && rises(Math.floor(third / 2));
  });
}

/**
 * Whether something that is larger than before has come to that by one step, as with the board of a second cup. Only for
 * sizes, which know no chance.
 */
export function hasGrownOnce(samples: readonly Sample[], name: string): boolean {
  const third = Math.floor(samples.length / 3);
  const sizes = samples.map((each) => each[name] ?? 0);
  const before = Math.max(...sizes.slice(third, -third));
  let most = before;
  let step = 0;
  for (const size of sizes.slice(-third)) {
    step = Math.max(step, size - most);
    most = Math.max(most, size);
  }
  return most - step < before * 1.1;
}

/** Each save step tells its digest, each rest in the background its beginning and end. */
const EXPECTED_LINES = /^(userDataSnapshotMd5 changed|\[SocketSession\] (pause|resume)\.)/;

/** How often the same line was written, whatever its time and its numbers. */
export class RepeatedLines {
  readonly counts = new Map<string, number>();

  add(line: string): void {
    const text = line.replace(/^\[\w+\]\[[^\]]*\] /, '');
    if (EXPECTED_LINES.test(text)) return;
    const pattern = text.replace(/\d+/g, '#').slice(0, 200);
    this.counts.set(pattern, (this.counts.get(pattern) ?? 0) + 1);
  }

  listMoreThan(times: number): string[] {
    return [...this.counts].filter(([, count]) => count > times).map(([text, count]) => `${count} times: ${text}`);
  }
}
