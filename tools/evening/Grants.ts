import { ResourceType } from '#framework/ResourceDefine';
import { UserPlayerDataSchema, UserResourceDataSchema } from '#schema/pb';
import type { Grant } from '#server/accounts/Account';
import type { AccountStore } from '#server/accounts/AccountStore';
import { readPart } from '#server/save/readPart';
import { Part } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import type { Amounts } from './Books';

/** What the save holds of each resource, by name. */
export const resourcesOf = (save: SaveParts): Amounts => {
  const { resMap } = readPart(save, Part.Resources, UserResourceDataSchema);
  return Object.fromEntries(resMap.map(({ type = 0, value = 0 }) => [ResourceType[type], value]));
};

/** Watches what the server itself puts into the saves, and whether it has arrived there. */
export class Grants {
  /** Since the last `settle`. */
  arrived: Record<string, number> = {};
  private readonly open = new Map<Grant, Amounts>();

  constructor(accounts: AccountStore) {
    const keep = accounts.keep.bind(accounts);
    accounts.keep = (account, ...others) => {
      const { grant, parts } = account.save;
      this.note(grant, parts);
      return keep(account, ...others);
    };
  }

  settle(): void {
    this.arrived = {};
  }

  private note(latest: Grant | undefined, parts: SaveParts): void {
    const waiting = new Set<Grant>();
    let after = parts;
    for (let grant = latest; grant; grant = grant.earlier) {
      waiting.add(grant);
      const before = new Map([...after, ...grant.before]);
      if (!this.open.has(grant)) this.open.set(grant, difference(resourcesOf(before), resourcesOf(after)));
      after = before;
    }
    // The player has saved: either he knows of a grant by now, or it was taken back.
    const { grantVersion = 0 } = readPart(parts, Part.Player, UserPlayerDataSchema);
    for (const [grant, amounts] of this.open) {
      if (waiting.has(grant)) continue;
      this.open.delete(grant);
      if (grant.version > grantVersion) continue;
      for (const [name, amount] of Object.entries(amounts)) this.arrived[name] = (this.arrived[name] ?? 0) + amount;
    }
  }
}

const difference = (before: Amounts, after: Amounts): Amounts =>
  Object.fromEntries(Object.entries(after).map(([name, amount]) => [name, amount - (before[name] ?? 0)]));
