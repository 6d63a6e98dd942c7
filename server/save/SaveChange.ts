/*
 * Gathers changes to a save in decoded messages and turns them back into bytes at the end. `open`
 * decodes a part and remembers how to encode it, callers or the `add` methods then alter the
 * message in place, and `changedParts` encodes what was opened and keeps what differs from the
 * original. The original parts are only compared, not written to. Alongside, `items` collects the
 * changes in the form that is reported to the client.
 */
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { type PartField, partNumber, partSchema } from '#data/models/saveParts';
import { EnErrorCode } from '#schema/apiMsg';
import { encode, make } from '#schema/codec';
import {
  type ChangeItem,
  ChangeItemSchema,
  EnRewardType,
  type RewardItem,
  type UserPropertyData,
  UserPropertyDataSchema,
  type UserResourceData,
  UserResourceDataSchema,
} from '#schema/pb';
import { Refusal } from '../Refusal';
import { type PartMessage, readPart } from './readPart';
import { rewardAdders } from './rewardAdders';
import type { SaveParts } from './saveParts';

/** Values of `itemType` in a `ChangeItem`. */
const RESOURCE = 1;
const ITEM = 2;

/** Collects changes of a save. `changedParts()` returns the parts that differ. */
export class SaveChange {
  /**
   * Additions are not merged: adding 3 and then 2 of a resource that stood at 5 gives two entries,
   * with the totals 8 and 10.
   */
  readonly items: ChangeItem[] = [];
  /**
   * Maps the number of a part to a function that encodes its message. Encoding waits until
   * `changedParts`, so changes made after `open` are included.
   */
  private readonly opened = new Map<number, () => Uint8Array>();

  readonly resources: UserResourceData;
  readonly property: UserPropertyData;

  constructor(readonly parts: SaveParts) {
    this.resources = this.open('resourceData');
    this.property = this.open('propertyData');
  }

  /** Decodes a part, so that the caller can change it. */
  open<Field extends PartField>(field: Field): PartMessage<Field> {
    const message = readPart(this.parts, field);
    // Opening a part again replaces this entry, so only the message returned last is written.
    this.opened.set(partNumber(field), () => encode(partSchema(field), message));
    return message;
  }

  /** Adds a reward to the save. Throws if the server cannot add rewards of this type. */
  addReward(reward: RewardItem): void {
    const { type, itemId, amount } = reward;
    const resource = resourceOfReward(type);
    // A special adder takes precedence over the general handling of resources and items.
    const adder = rewardAdders.get(type);
    if (adder) adder(this, reward);
    else if (resource !== undefined) this.addResource(resource, amount);
    else if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM) this.addItem(itemId, amount);
    else throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${EnRewardType[type] ?? type} cannot be added to a save`);
  }

  addResource(type: number, amount: number): void {
    let entry = this.resources.resMap.find((each) => each.type === type);
    if (!entry) {
      entry = make(UserResourceDataSchema, { resMap: [{ type, value: 0 }] }).resMap[0];
      if (!entry) return;
      this.resources.resMap.push(entry);
    }
    entry.value = (entry.value ?? 0) + amount;
    this.addChangeItem(RESOURCE, String(type), entry.value, amount);
  }

  /** Adds items to the top of the player's received items. */
  addItem(itemId: string, count: number): void {
    const receivedItems = this.property.unclaimedDatas;
    const before = receivedItems.find((each) => each.itemId === itemId)?.count ?? 0;
    const entry = make(UserPropertyDataSchema, { unclaimedDatas: [{ itemId, count: before + count }] }).unclaimedDatas;
    // Adding 3 of b to [a: 2, b: 1] gives [b: 4, a: 2]. The array is replaced, so a reference to
    // the old one becomes stale.
    this.property.unclaimedDatas = [...entry, ...receivedItems.filter((each) => each.itemId !== itemId)];
    this.addChangeItem(ITEM, itemId, before + count, count);
  }

  changedParts(): SaveParts {
    const written = [...this.opened].map(([number, write]): [number, Uint8Array] => [number, write()]);
    // A part that the save lacks is compared with zero bytes, so opening it without filling it
    // does not count as a change.
    return new Map(
      written.filter(([number, bytes]) => Buffer.compare(bytes, this.parts.get(number) ?? new Uint8Array()) !== 0),
    );
  }

  private addChangeItem(itemType: number, itemId: string, amount: number, changeAmount: number): void {
    this.items.push(make(ChangeItemSchema, { itemType, itemId, amount, changeAmount }));
  }
}
