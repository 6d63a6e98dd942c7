import { ResourceType } from '#framework/ResourceDefine';
import { UserPlayerDataSchema, UserResourceDataSchema } from '#schema/pb';
import type { Account, Grant } from '#server/accounts/Account';
import { AccountStore } from '#server/accounts/AccountStore';
import { readPart } from '#server/save/readPart';
import { Part } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import type { Amounts } from './ResourceCounter';

/** What the save holds of each resource, by name. */
export const resourcesOf = (save: SaveParts): Amounts => {
  const { resMap } = readPart(save, Part.Resources, UserResourceDataSchema);
  return Object.fromEntries(resMap.map(({ type = 0, value = 0 }) => [ResourceType[type], value]));
};

/** Watches what the server itself puts into the saves, and whether it has arrived there. */
export class Grants {
  /** Since the last `settle`. */
  arrived: Record<string, number> = {};
  /** By the version that the save got with it: a new server reads it from the disk. */
  private readonly open = new Map<number, Pick<Grant, 'claim'> & { readonly amounts: Amounts }>();

  constructor() {
    const grants = this;
    const { keep } = AccountStore.prototype;
    // Each start of the server makes another store.
    AccountStore.prototype.keep = function (account, ...others) {
      grants.note(account);
      return keep.call(this, account, ...others);
    };
  }

  settle(): void {
    this.arrived = {};
  }

  private note({ save, claimed }: Account): void {
    const waiting = new Set<number>();
    let after = save.parts;
    for (let { grant } = save; grant; grant = grant.earlier) {
      const { version, claim } = grant;
      waiting.add(version);
      const before = new Map([...after, ...grant.before]);
      const amounts = difference(resourcesOf(before), resourcesOf(after));
      if (!this.open.has(version)) this.open.set(version, { claim, amounts });
      after = before;
    }
    // The player has saved: either he knows of a grant by now, or it was taken back.
    const { grantVersion = 0 } = readPart(save.parts, Part.Player, UserPlayerDataSchema);
    for (const [version, { claim, amounts }] of this.open) {
      if (waiting.has(version)) continue;
      this.open.delete(version);
      const hasArrived = claim ? claimed.includes(claim) : version <= grantVersion;
      if (!hasArrived) continue;
      for (const [name, amount] of Object.entries(amounts)) this.arrived[name] = (this.arrived[name] ?? 0) + amount;
    }
  }
}

const difference = (before: Amounts, after: Amounts): Amounts =>
  Object.fromEntries(Object.entries(after).map(([name, amount]) => [name, amount - (before[name] ?? 0)]));
