import { create, type DescMessage, fromBinary, type Message, toBinary } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { type PartBytes, sameBytes } from '../models/saveBytes';
import { partsOf, SAVE_PARTS } from '../models/saveParts';

type Fields = Record<string, unknown>;

/**
 * Returns the save from the server, merged with the player's newer changes.
 *
 * `sent` is the upload from which the server has made `served`. `live` is the current save on the device.
 */
export function withPlaySince(serverSave: pb.UserData, uploadedParts: PartBytes, currentParts: PartBytes): pb.UserData {
  const messages = partsOf(serverSave);
  const parts = SAVE_PARTS.flatMap(({ no, field, schema }): [string, Message][] => {
    const serverPart = messages.get(no);
    const [uploadedPart, currentPart] = [uploadedParts.get(no), currentParts.get(no)];
    if (!serverPart) return [];
    if (!uploadedPart || !currentPart || sameBytes(uploadedPart, currentPart)) return [[field, serverPart]];
    return [[field, merge(schema, fromBinary(schema, uploadedPart), serverPart, fromBinary(schema, currentPart))]];
  });
  return Object.assign(create(pb.UserDataSchema), Object.fromEntries(parts));
}

/**
 * Merges one part of the save. Fields that the server has changed get the server's value, all others the current value.
 * Amounts of resources and received items include the changes by the server and by the player.
 */
function merge(schema: DescMessage, sent: Message, served: Message, live: Message): Message {
  const [uploadedFields, serverFields, currentFields] = [sent, served, live] as unknown as [Fields, Fields, Fields];
  const bytesOf = (name: string, value: unknown) => toBinary(schema, create(schema, { [name]: value }));
  const merged = { ...currentFields };
  for (const { localName: name } of schema.fields) {
    if (!sameBytes(bytesOf(name, uploadedFields[name]), bytesOf(name, serverFields[name])))
      merged[name] = serverFields[name];
  }
  const result = create(schema, merged);
  if (isResources(sent) && isResources(served) && isResources(live) && isResources(result)) {
    result.resMap = addChanges(sent.resMap, served.resMap, live.resMap, 'type', 'value');
  }
  if (isProperty(sent) && isProperty(served) && isProperty(live) && isProperty(result)) {
    const items = addChanges(sent.unclaimedDatas, served.unclaimedDatas, live.unclaimedDatas, 'itemId', 'count');
    result.unclaimedDatas = items.filter(({ count = 0 }) => count > 0);
  }
  return result;
}

const isResources = (part: Message): part is pb.UserResourceData => part.$typeName === 'UserResourceData';
const isProperty = (part: Message): part is pb.UserPropertyData => part.$typeName === 'UserPropertyData';

/**
 * Merges lists of amounts. Each amount includes the changes by the server and by the player since `sent`.
 *
 * `key` is the name of the field that identifies an entry, `amount` the name of the field with its amount.
 */
function addChanges<
  Key extends string,
  Amount extends string,
  Entry extends { [K in Key]?: unknown } & { [A in Amount]?: number },
>(sent: readonly Entry[], served: readonly Entry[], live: readonly Entry[], key: Key, amount: Amount): Entry[] {
  const find = (entries: readonly Entry[], entry: Entry) => entries.find((each) => each[key] === entry[key]);
  const count = (entry: Entry | undefined): number => entry?.[amount] ?? 0;
  const all = [...served, ...live.filter((entry) => !find(served, entry))];
  return all.map((entry) => {
    const total = count(find(served, entry)) + count(find(live, entry)) - count(find(sent, entry));
    return { ...entry, [amount]: Math.max(total, 0) };
  });
}
