/*
 * The constructor wraps `changedParts` on the shared prototype, so every later call on any
 * `SaveChange` also adds its resource differences to `granted`, until `reset` starts a new sum.
 */
import { partNumber } from '#data/models/saveParts';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { readPart } from '#server/save/readPart';
import { SaveChange } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import type { Amounts } from './ResourceCounter';

export const resourcesOf = (save: SaveParts): Amounts => {
  const { resMap } = readPart(save, 'resourceData');
  return Object.fromEntries(resMap.map(({ type = 0, value = 0 }) => [ResourceType[type], value]));
};

/** Records which resources the server itself adds to saves. */
export class ServerGrants {
  /** Amounts since the last `reset`. */
  granted: Record<string, number> = {};

  constructor() {
    const grants = this;
    const { changedParts } = SaveChange.prototype;
    // Not an arrow function, because `this` must be the `SaveChange`; `grants` holds the counter.
    SaveChange.prototype.changedParts = function () {
      const changed = changedParts.call(this);
      if (changed.has(partNumber('resourceData'))) grants.add(resourcesOf(this.parts), resourcesOf(changed));
      return changed;
    };
  }

  reset(): void {
    this.granted = {};
  }

  private add(before: Amounts, after: Amounts): void {
    // Going from 100 to 130 adds 30, and from 130 to 100 adds -30. Resources that are only in
    // `before` are not counted.
    for (const [name, amount] of Object.entries(after))
      this.granted[name] = (this.granted[name] ?? 0) + amount - (before[name] ?? 0);
  }
}
