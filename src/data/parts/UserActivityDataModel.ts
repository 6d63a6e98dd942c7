import { create, equals, type Message } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { LiveParts } from '../models/LiveParts';

/**
 * The records of live events, by property name. Events extend this type, and register the class of their record with
 * `activityRecord`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: extended by the events.
export interface ActivityRecords {}

/** Fields that `UserActivityDataModel` reads and writes itself. All other fields are records, see `activityRecord`. */
const OWN_FIELDS = [
  'littleShopData',
  'giftActivityData',
  'limitGiftData',
  'giftPackData',
  'bankData',
  'rankDatas',
] as const;
/** Records whose property has another name than their field in the message. */
const MODEL_NAMES = { petData: 'petActivityData', candyMatchData: 'candyData' } as const;

type RecordField = Exclude<keyof pb.UserActivityData, (typeof OWN_FIELDS)[number] | keyof Message>;
type NameOf<Field extends RecordField> = Field extends keyof typeof MODEL_NAMES ? (typeof MODEL_NAMES)[Field] : Field;
type RecordName = NameOf<RecordField>;

const RECORDS = pb.UserActivityDataSchema.fields
  .map(({ localName }) => localName)
  .filter((field): field is RecordField => !OWN_FIELDS.some((own) => own === field))
  .map((field) => ({ field, name: field in MODEL_NAMES ? MODEL_NAMES[field as keyof typeof MODEL_NAMES] : field }));

const makers = new Map<string, () => ISerializationModel>();

/** Registers the class for an event's record. Without a class, the stored message stays unchanged. */
export function activityRecord<Name extends keyof ActivityRecords & RecordName>(
  name: Name,
  make: () => ActivityRecords[Name] & ISerializationModel,
): void {
  makers.set(name, make);
}

class RecordsByName {
  protected records = new LiveParts(undefined, makers, new Map());
}

for (const { name } of RECORDS) {
  Object.defineProperty(RecordsByName.prototype, name, {
    get(this: RecordsByName) {
      return this.records.get(name);
    },
  });
}

const LiveRecords = RecordsByName as new () => RecordsByName & {
  readonly [Name in RecordName]: Name extends keyof ActivityRecords ? ActivityRecords[Name] | undefined : undefined;
};

/** Part 9 of the save: records of live events, and data of some offers, the piggy bank and the rankings. */
export class UserActivityDataModel extends LiveRecords implements ISerializationModel<pb.UserActivityData> {
  littleShopData = create(pb.LittleShopDataSchema);
  giftActivityData = create(pb.GiftActivityDataSchema);
  limitGiftData = create(pb.LimitGiftDataSchema);
  giftPackData = create(pb.GiftPackDataSchema);
  bankData = create(pb.BankDataSchema);
  rankDatas: pb.RankData[] = [];

  /** Returns the record of an event as a message, even if the code of the event is not loaded yet. */
  stored<Field extends RecordField>(field: Field): pb.UserActivityData[Field] {
    const name = RECORDS.find((each) => each.field === field)?.name ?? '';
    return this.records.message(name) as pb.UserActivityData[Field];
  }

  /** Applies the records that the server has changed. */
  override(message: pb.UserActivityData): void {
    for (const { field, name } of RECORDS) {
      const [record, current] = [message[field], this.stored(field)];
      const schema = pb.UserActivityDataSchema.field[field]?.message;
      if (record && schema && !(current && equals(schema, record, current)))
        this.records.applyServerChange(name, record);
    }
  }

  serialization(): pb.UserActivityData {
    const message = create(pb.UserActivityDataSchema, {
      littleShopData: this.littleShopData,
      giftActivityData: this.giftActivityData,
      limitGiftData: this.limitGiftData,
      giftPackData: this.giftPackData,
      bankData: this.bankData,
      rankDatas: [...this.rankDatas],
    });
    const records: Record<string, Message | undefined> = {};
    for (const { field, name } of RECORDS) records[field] = this.records.message(name);
    return Object.assign(message, records);
  }

  deserialization(message: pb.UserActivityData | undefined): this {
    if (!message) return this;
    this.littleShopData = message.littleShopData ?? create(pb.LittleShopDataSchema);
    this.giftActivityData = message.giftActivityData ?? create(pb.GiftActivityDataSchema);
    this.limitGiftData = message.limitGiftData ?? create(pb.LimitGiftDataSchema);
    this.giftPackData = message.giftPackData ?? create(pb.GiftPackDataSchema);
    this.bankData = message.bankData ?? create(pb.BankDataSchema);
    this.rankDatas = [...message.rankDatas];
    const stored = RECORDS.flatMap(({ field, name }): [string, Message][] => {
      const record = message[field];
      return record ? [[name, record]] : [];
    });
    this.records = new LiveParts(undefined, makers, new Map(stored));
    return this;
  }
}
