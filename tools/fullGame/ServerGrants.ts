import { ResourceType } from '#framework/constants/ResourceDefine';
import { UserPlayerDataSchema, UserResourceDataSchema } from '#schema/pb';
import type { Account, Grant } from '#server/accounts/Account';
import { AccountStore } from '#server/accounts/AccountStore';
import { readPart } from '#server/save/readPart';
import { Part } from '#server/save/SaveChange';
import type { SaveParts } from '#server/save/saveParts';
import type { Amounts } from './ResourceCounter';

export const resourcesOf = (save: SaveParts): Amounts => {
  const { resMap } = readPart(save, Part.Resources, UserResourceDataSchema);
  return Object.fromEntries(resMap.map(({ type = 0, value = 0 }) => [ResourceType[type], value]));
};

/** Records what the server itself adds to saves, and whether the game has received it. */
export class ServerGrants {
  /** Amounts that the game has received since the last `reset`. */
  received: Record<string, number> = {};
  /**
   * Grants that the game has not received yet. The version of the save is the key, because a restarted server creates
   * new objects.
   */
  private readonly pending = new Map<number, Pick<Grant, 'claim'> & { readonly amounts: Amounts }>();

  constructor() {
    const grants = this;
    const { keep } = AccountStore.prototype;
    // The prototype is changed, because each start of the server creates a new store.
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
    // A grant that the save no longer lists was received by the game, or taken back by the server.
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
