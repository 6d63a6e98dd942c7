import { clone, create, type DescMessage, type Message, type MessageShape } from '@bufbuild/protobuf';
import type { ISerializationModel } from './ISerializationModel';

/** All fields of a message, none of them optional. */
export type FieldsOf<Schema extends DescMessage> = {
  -readonly [Name in Exclude<keyof MessageShape<Schema>, keyof Message>]-?: NonNullable<MessageShape<Schema>[Name]>;
};

export interface SavedRecord<Schema extends DescMessage> extends ISerializationModel<MessageShape<Schema>> {
  /**
   * Resets all fields to their defaults, except for those in `first`, which get the values given there. Deletes fields
   * that only newer versions of the game know.
   */
  startAfresh(first?: Partial<FieldsOf<Schema>>): void;
}

/**
 * Returns a base class for a record in the save. It has the fields of the message, and `defaults` contains their first
 * values. A feature extends it:
 *
 *     export class FortunateCatData extends savedRecord(pb.FortunateCatDataSchema, { activityId: '', ... }) {
 *       get end(): number {
 *         return Number(this.rightOverTime) || 0;
 *       }
 *       ...
 *     }
 *
 *     activityRecord('fortunateCatData', () => new FortunateCatData());
 */
export function savedRecord<Schema extends DescMessage>(
  schema: Schema,
  defaults: FieldsOf<Schema>,
): new () => FieldsOf<Schema> & SavedRecord<Schema> {
  const names = Object.keys(defaults);
  const fields = (source: object) => Object.fromEntries(names.map((name) => [name, Reflect.get(source, name)]));
  const messageOf = (source: object) => clone(schema, Object.assign(create(schema), fields(source)));
  /** An empty list counts as missing, because a message stores both in the same way. */
  const isWritten = (value: unknown) => (Array.isArray(value) ? value.length > 0 : value !== undefined);

  class Saved {
    /**
     * Fields that this version of the game does not know, because a newer version has added them. They are saved again
     * unchanged.
     */
    #unknownFields: Message['$unknown'] = [];

    constructor() {
      this.startAfresh();
    }

    startAfresh(first: Partial<FieldsOf<Schema>> = {}): void {
      Object.assign(this, fields(messageOf(defaults)), first);
      this.#unknownFields = [];
    }

    serialization(): MessageShape<Schema> {
      return Object.assign(messageOf(this), { $unknown: this.#unknownFields });
    }

    deserialization(message: MessageShape<Schema> | undefined): this {
      this.startAfresh();
      if (!message) return this;
      const written = Object.entries(fields(clone(schema, message))).filter(([, value]) => isWritten(value));
      Object.assign(this, Object.fromEntries(written));
      this.#unknownFields = message.$unknown ?? [];
      return this;
    }

    /** Changes this record instead of replacing it, because requests that are running may use it. */
    override(message: MessageShape<Schema>): void {
      this.deserialization(message);
    }
  }
  // TypeScript does not know the fields, because they are added at runtime.
  return Saved as unknown as new () => FieldsOf<Schema> & SavedRecord<Schema>;
}
