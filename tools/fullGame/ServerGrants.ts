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
export class ServerGrants {
  /** Since the last `settle`. */
  received: Record<string, number> = {};
  /** By the version that the save got with it: a new server reads it from the disk. */
  private readonly pending = new Map<number, Pick<Grant, 'claim'> & { readonly amounts: Amounts }>();

  constructor() {
    const grants = this;
    const { keep } = AccountStore.prototype;
    // Each start of the server makes another store.
    AccountStore.prototype.keep = function (account, ...others) {
      grants.update(account);
      return keep.call(this, account, ...others);
    };
  }

  reset(): void {
    this.received = {};
  }

  private update({ save, claimed }: Account): void {
    const unreceived = new Set<number>();
    let after = save.parts;
    for (let { grant } = save; grant; grant = grant.earlier) {
      const { version, claim } = grant;
      unreceived.add(version);
      const before = new Map([...after, ...grant.before]);
      const amounts = difference(resourcesOf(before), resourcesOf(after));
      if (!this.pending.has(version)) this.pending.set(version, { claim, amounts });
      after = before;
    }
    // The player has saved: either he knows of a grant by now, or it was taken back.
    const { grantVersion = 0 } = readPart(save.parts, Part.Player, UserPlayerDataSchema);
    for (const [version, { claim, amounts }] of this.pending) {
      if (unreceived.has(version)) continue;
      this.pending.delete(version);
      const hasArrived = claim ? claimed.includes(claim) : version <= grantVersion;
      if (!hasArrived) continue;
      for (const [name, amount] of Object.entries(amounts)) this.received[name] = (this.received[name] ?? 0) + amount;
    }
  }
}

const difference = (before: Amounts, after: Amounts): Amounts =>
  Object.fromEntries(Object.entries(after).map(([name, amount]) => [name, amount - (before[name] ?? 0)]));
