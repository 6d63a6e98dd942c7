import {
  create,
  type DescField,
  type DescMessage,
  fromBinary,
  isMessage,
  type Message,
  toBinary,
} from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { type PartBytes, sameBytes } from './saveBytes';
import { partsOf, SAVE_PARTS } from './saveParts';

type Fields = Record<string, unknown>;

/** The parts with records of live events that the server may pay into. */
const EVENTS: readonly number[] = [9, 20, 33, 35];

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
    return [[field, merge(schema, fromBinary(schema, before), answered, fromBinary(schema, now), EVENTS.includes(no))]];
  });
  return Object.assign(create(pb.UserDataSchema), Object.fromEntries(parts));
}

/**
 * What the server has changed counts; everything else is as the player has it now. Both may change amounts, and in the
 * records of live events every number is one.
 */
function merge(schema: DescMessage, sent: Message, served: Message, live: Message, isEvent: boolean): Message {
  const [before, theirs, ours] = [sent, served, live] as unknown as [Fields, Fields, Fields];
  const bytesOf = (name: string, value: unknown) => toBinary(schema, create(schema, { [name]: value }));
  const merged = { ...ours };
  for (const field of schema.fields) {
    const name = field.localName;
    const [was, its, own] = [before[name], theirs[name], ours[name]];
    if (sameBytes(bytesOf(name, was), bytesOf(name, its))) continue;
    merged[name] = isEvent && !sameBytes(bytesOf(name, was), bytesOf(name, own)) ? both(field, was, its, own) : its;
  }
  const result = create(schema, merged);
  if (isResources(sent) && isResources(served) && isResources(live) && isResources(result)) {
    result.resMap = sum(sent.resMap, served.resMap, live.resMap, 'type', 'value');
  }
  if (isProperty(sent) && isProperty(served) && isProperty(live) && isProperty(result)) {
    const items = sum(sent.unclaimedDatas, served.unclaimedDatas, live.unclaimedDatas, 'itemId', 'count');
    result.unclaimedDatas = items.filter(({ count = 0 }) => count > 0);
  }
  if (isYearsEve(sent) && isYearsEve(served) && isYearsEve(live) && isYearsEve(result)) {
    result.zodiacs = sum(sent.zodiacs, served.zodiacs, live.zodiacs, 'id', 'count');
  }
  return result;
}

/** A field of an event's record that both sides have changed. */
function both({ message }: DescField, sent: unknown, served: unknown, live: unknown): unknown {
  if (typeof served === 'number' && typeof live === 'number') {
    return Math.max(0, live + served - (typeof sent === 'number' ? sent : 0));
  }
  if (!message || !isMessage(served, message) || !isMessage(live, message)) return served;
  return merge(message, isMessage(sent, message) ? sent : create(message), served, live, true);
}

const isResources = (part: Message): part is pb.UserResourceData => part.$typeName === 'UserResourceData';
const isProperty = (part: Message): part is pb.UserPropertyData => part.$typeName === 'UserPropertyData';
const isYearsEve = (part: Message): part is pb.YearsEveData => part.$typeName === 'YearsEveData';

/** Amounts of named things: what both sides have added or taken since `sent`. */
function sum<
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
