import { clone, create, type DescMessage, type Message, type MessageShape } from '@bufbuild/protobuf';
import type { ISerializationModel } from './ISerializationModel';

/** The fields of a message, none of them missing. */
export type FieldsOf<Schema extends DescMessage> = {
  -readonly [Name in Exclude<keyof MessageShape<Schema>, keyof Message>]-?: NonNullable<MessageShape<Schema>[Name]>;
};

export interface SavedRecord<Schema extends DescMessage> extends ISerializationModel<MessageShape<Schema>> {
  /** Forgets everything, also what a newer game has added; `first` is what the next run begins with. */
  startAfresh(first?: Partial<FieldsOf<Schema>>): void;
}

/**
 * The base of a record in the save: its fields are those of its message, `usual` says what each is before it was ever
 * written. A feature adds what it derives from them:
 *
 *     export class FairData extends savedRecord(pb.FairDataSchema, { activityId: '', tickets: 0, prizes: [] }) {
 *       get canDraw(): boolean {
 *         return this.tickets > 0;
 *       }
 *     }
 *     activityRecord('fairData', () => new FairData());
 */
export function savedRecord<Schema extends DescMessage>(
  schema: Schema,
  defaults: FieldsOf<Schema>,
): new () => FieldsOf<Schema> & SavedRecord<Schema> {
  const names = Object.keys(defaults);
  const fields = (source: object) => Object.fromEntries(names.map((name) => [name, Reflect.get(source, name)]));
  const messageOf = (source: object) => clone(schema, Object.assign(create(schema), fields(source)));
  /** An empty list is stored like one that was never written. */
  const isWritten = (value: unknown) => (Array.isArray(value) ? value.length > 0 : value !== undefined);

  class Saved {
    /** Fields that a newer game has written. */
    #later: Message['$unknown'] = [];

    constructor() {
      this.startAfresh();
    }

    startAfresh(first: Partial<FieldsOf<Schema>> = {}): void {
      Object.assign(this, fields(messageOf(defaults)), first);
      this.#later = [];
    }

    serialization(): MessageShape<Schema> {
      return Object.assign(messageOf(this), { $unknown: this.#later });
    }

    deserialization(message: MessageShape<Schema> | undefined): this {
      this.startAfresh();
      if (!message) return this;
      const written = Object.entries(fields(clone(schema, message))).filter(([, value]) => isWritten(value));
      Object.assign(this, Object.fromEntries(written));
      this.#later = message.$unknown ?? [];
      return this;
    }
  }
  // The fields are there by name only.
  return Saved as unknown as new () => FieldsOf<Schema> & SavedRecord<Schema>;
}
