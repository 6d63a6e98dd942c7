import { create } from '@bufbuild/protobuf';
import { PropType } from '#framework/constants/GameEnum';
import { Logger } from '#framework/host/Logger';
import { md5 } from '#framework/utils/md5';
import { decode, encode } from '#schema/codec';
import * as pb from '#schema/pb';

/** A gain of a resource, an item or a card. */
export interface UserOperationEntry {
  /** A `PropType`. */
  readonly prop: number;
  /** Number of the resource type, or id of the item or card. */
  readonly value: string;
  /** A `GetType`: the reason for the gain. */
  readonly source: number;
  readonly change: number;
}

/**
 * Part 25 of the save: a log of gains that the server has not confirmed yet. If an upload fails, its gains are sent
 * again with the next one.
 */
export class UserOperationDataModel {
  private pending: UserOperationEntry[] = [];
  private inFlight: UserOperationEntry[] = [];

  append(entry: UserOperationEntry): void {
    if (isValid(entry)) this.pending.push(entry);
  }

  appendResourceChange(resourceType: number, source: number, change: number): void {
    this.append({ prop: PropType.RESOURCE, value: String(resourceType), source, change });
  }

  appendUnclaimChange(itemId: string, source: number, change: number): void {
    this.append({ prop: PropType.ITEM, value: itemId, source, change });
  }

  appendCardChange(
    kind: PropType.MAIN_CARD | PropType.MATCH_CARD,
    cardId: string,
    source: number,
    change: number,
  ): void {
    this.append({ prop: kind, value: cardId, source, change });
  }

  md5SignWith(cTime: number, userId: string, msgId: string, token: string, dataBase64: string): string {
    return md5(`${cTime}${userId}${msgId}${token}${dataBase64}`);
  }

  /** Moves the gains in `bytes` from `pending` to `inFlight`. */
  beginUpdate(bytes: Uint8Array): void {
    if (bytes.length === 0) return;
    try {
      this.inFlight.push(...read(bytes));
    } catch (error) {
      Logger.error(`A log of ${bytes.length} bytes cannot be read; its gains stay pending.`, error);
      return;
    }
    for (const sent of this.inFlight) {
      const index = this.pending.findIndex((entry) => isSame(entry, sent));
      if (index >= 0) this.pending.splice(index, 1);
    }
  }

  /** Deletes the sent gains after the server has confirmed them. */
  endUpdate(): void {
    this.inFlight = [];
  }

  /** Puts the sent gains back in front of the new ones, after a failed upload. */
  rollback(): void {
    this.pending = [...this.inFlight, ...this.pending];
    this.inFlight = [];
  }

  serialization(): pb.UserOperationData {
    return create(pb.UserOperationDataSchema, { data: write(this.pending) });
  }

  deserialization(message: pb.UserOperationData | undefined): this {
    if (message) this.pending = read(message.data ?? new Uint8Array());
    return this;
  }
}

const isValid = ({ prop, value, source, change }: UserOperationEntry): boolean =>
  prop > 0 && value !== '' && source > 0 && change !== 0;

const isSame = (a: UserOperationEntry, b: UserOperationEntry): boolean =>
  a.prop === b.prop && a.value === b.value && a.source === b.source && a.change === b.change;

function write(entries: readonly UserOperationEntry[]): Uint8Array<ArrayBuffer> {
  const oprs = entries.map(({ prop, value, source, change }) =>
    create(pb.OperationSchema, { type: prop, id: value, source, change }),
  );
  return encode(pb.UserOperationSchema, create(pb.UserOperationSchema, { oprs }));
}

function read(bytes: Uint8Array): UserOperationEntry[] {
  return decode(pb.UserOperationSchema, bytes)
    .oprs.map(({ type = 0, id = '', source = 0, change = 0 }) => ({ prop: type, value: id, source, change }))
    .filter(isValid);
}
