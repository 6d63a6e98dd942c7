import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { PropType } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { md5 } from '#framework/md5';
import type { ResourceType } from '#framework/ResourceDefine';
import * as pb from '#schema/pb';
import type { GetType } from '../GetType';
import type { ISerializationModel } from '../ISerializationModel';

/** One gain as the server books it. */
export interface UserOperation {
  readonly prop: PropType;
  /** What was gained: a resource's number, an item's id or a card's. */
  readonly value: string;
  readonly source: GetType;
  readonly change: number;
}

const isValid = ({ prop, value, source, change }: UserOperation): boolean =>
  prop > 0 && value !== '' && source > 0 && change !== 0;

const isSame = (a: UserOperation, b: UserOperation): boolean =>
  a.prop === b.prop && a.value === b.value && a.source === b.source && a.change === b.change;

/** Part 25 of the save: what the player gained since the last accepted upload. Each gain reaches the server once. */
export class UserOperationDataModel implements ISerializationModel<pb.UserOperationData> {
  private pending: UserOperation[] = [];
  /** Sent with the upload that is on its way. */
  private underWay: UserOperation[] = [];

  append(operation: UserOperation): void {
    if (isValid(operation)) this.pending.push(operation);
  }

  appendResourceChange(resourceType: ResourceType, source: GetType, change: number): void {
    this.append({ prop: PropType.RESOURCE, value: String(resourceType), source, change });
  }

  appendUnclaimChange(itemId: string, source: GetType, change: number): void {
    this.append({ prop: PropType.ITEM, value: itemId, source, change });
  }

  appendCardChange(
    kind: PropType.MAIN_CARD | PropType.MATCH_CARD,
    cardId: string,
    source: GetType,
    change: number,
  ): void {
    this.append({ prop: kind, value: cardId, source, change });
  }

  md5SignWith(cTime: number, userId: string, msgId: string, token: string, dataBase64: string): string {
    return md5(`${cTime}${userId}${msgId}${token}${dataBase64}`);
  }

  /** The gains in these bytes have left with an upload. */
  beginUpdate(bytes: Uint8Array): void {
    for (const sent of decode(bytes)) {
      this.underWay.push(sent);
      const index = this.pending.findIndex((operation) => isSame(operation, sent));
      if (index >= 0) this.pending.splice(index, 1);
    }
  }

  /** The upload was accepted. */
  endUpdate(): void {
    this.underWay = [];
  }

  /** The upload was refused or lost: its gains go again, before the newer ones. */
  rollback(): void {
    this.pending = [...this.underWay, ...this.pending];
    this.underWay = [];
  }

  serialization(): pb.UserOperationData {
    const oprs = this.pending.map(({ prop, value, source, change }) => ({ type: prop, id: value, source, change }));
    const data = toBinary(pb.UserOperationSchema, create(pb.UserOperationSchema, { oprs }));
    return create(pb.UserOperationDataSchema, { data });
  }

  deserialization(message: pb.UserOperationData | undefined): this {
    if (message) this.pending = decode(message.data ?? new Uint8Array());
    return this;
  }
}

function decode(bytes: Uint8Array): UserOperation[] {
  try {
    return fromBinary(pb.UserOperationSchema, bytes).oprs.map(({ type = 0, id = '', source = 0, change = 0 }) => ({
      prop: type,
      value: id,
      source,
      change,
    }));
  } catch (error) {
    Logger.error(`${bytes.length} bytes are no log of gains; the gains in them are lost.`, error);
    return [];
  }
}
