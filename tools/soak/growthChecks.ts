import { encodeParts, joinParts } from '#data/models/saveBytes';
import { OPERATION_LOG_PART, partsOf } from '#data/models/saveParts';
import type { UserDataModel } from '#data/UserDataModel';
import { engine } from '#engine/Engine';
import { lifecycle } from '#engine/lifecycle';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';

export type Sample = Readonly<Record<string, number>>;

/** Returns values that must not grow without end during the game, such as the number of nodes. */
export function countGameObjects(save: UserDataModel): Sample {
  let nodes = 0;
  let listeners = 0;
  engine.root.walk((node) => {
    nodes++;
    listeners += node.listenerCount;
  });
  listeners += EventManager.instance?.listenerCount ?? 0;
  const ticks: readonly unknown[] = Reflect.get(TickManager, 'secondListeners');
  // The log of gains is left out, because only an upload empties it.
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

/** Returns the number of nodes for each path. Digits in the paths are replaced by "#". */
export function countNodesByPath(): Sample {
  const places: Record<string, number> = {};
  engine.root.walk(({ path }) => {
    const place = path.replace(/\d+/g, '#');
    places[place] = (places[place] ?? 0) + 1;
  });
  return places;
}

/** Returns a line for each value that has increased, the largest increase first. */
export function listIncreases(before: Sample, after: Sample): string[] {
  return Object.entries(after)
    .map(([name, count]) => [name, count - (before[name] ?? 0)] as const)
    .filter(([, more]) => more > 0)
    .sort(([, a], [, b]) => b - a)
    .map(([name, more]) => `+${more} ${name}`);
}

/** The save may grow a little, because it lists the items that the player has discovered. */
const ALLOWED_GROWTH: Sample = { save: 1.25 };

/** A value may always grow by this number, because the number of moving objects is random. */
const ALLOWED_INCREASE = 12;

/**
 * Returns the names of values that grow steadily. In the last third of the samples, both the minimum and the median
 * must be higher than in the second third, so short peaks don't count.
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
 * True if a size has hardly grown, except in one step. Such a step is normal, for example when a new event adds its
 * record. Use this only for sizes that have no random changes.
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

/** Log lines that may be repeated without limit. */
const EXPECTED_LINES = /^(userDataSnapshotMd5 changed|\[SocketSession\] (pause|resume)\.)/;

/** Counts equal lines of the log. Their times and numbers may differ. */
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
