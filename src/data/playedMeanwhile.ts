import { create, type DescMessage, fromBinary, type Message, toBinary } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { type PartBytes, sameBytes } from './saveBytes';
import { partsOf, SAVE_PARTS } from './saveParts';

type Fields = Record<string, unknown>;

/**
 * The server answers a request with the save as it got it, but for its own changes. Play goes on while the answer is on
 * its way: this gives the answered parts with what the player has done since then.
 */
export function withPlaySince(served: pb.UserData, sent: PartBytes, live: PartBytes): pb.UserData {
  const messages = partsOf(served);
  const parts = SAVE_PARTS.flatMap(({ no, field, schema }): [string, Message][] => {
    const answered = messages.get(no);
    const [before, now] = [sent.get(no), live.get(no)];
    if (!answered) return [];
    if (!before || !now || sameBytes(before, now)) return [[field, answered]];
    return [[field, merge(schema, fromBinary(schema, before), answered, fromBinary(schema, now))]];
  });
  return Object.assign(create(pb.UserDataSchema), Object.fromEntries(parts));
}

/** What the server has changed counts; everything else is as the player has it now. Both may change amounts. */
function merge(schema: DescMessage, sent: Message, served: Message, live: Message): Message {
  const [before, theirs, ours] = [sent, served, live] as unknown as [Fields, Fields, Fields];
  const bytesOf = (name: string, value: unknown) => toBinary(schema, create(schema, { [name]: value }));
  const merged = { ...ours };
  for (const { localName: name } of schema.fields) {
    if (!sameBytes(bytesOf(name, before[name]), bytesOf(name, theirs[name]))) merged[name] = theirs[name];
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

/** Amounts of named things: what both sides have added or taken since `sent`. */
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
