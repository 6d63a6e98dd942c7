import { create } from '@bufbuild/protobuf';
import { OrderType } from '#framework/constants/ResourceDefine';
import * as pb from '#schema/pb';
import { isNote } from './SaveNotes';

/**
 * Ids of purchases, mails and other deliveries that the player has already received, by type. Check them before a
 * delivery, so that nothing is granted twice.
 */
export class DeliveredIds {
  private lists = new Map<OrderType, string[]>();

  /** Returns the stored list, not a copy. */
  of(type: OrderType): string[] {
    return this.lists.get(type) ?? [];
  }

  has(type: OrderType, id: string): boolean {
    return this.of(type).includes(id);
  }

  add(type: OrderType, id: string): void {
    if (!this.has(type, id)) this.of(type).push(id);
  }

  /** Removes the ids for which `isObsolete` returns true. */
  clean(type: OrderType, isObsolete: (id: string) => boolean): void {
    const ids = this.of(type);
    ids.splice(0, ids.length, ...ids.filter((id) => !isObsolete(id)));
  }

  /** `notes` are the texts of `SaveNotes`. */
  serialization(notes: readonly string[]): pb.OrderData {
    return create(pb.OrderDataSchema, {
      storeOrder: [...this.of(OrderType.Store)],
      mailId: [...this.of(OrderType.Mail)],
      noticeId: [...this.of(OrderType.Notice)],
      inviteId: [...this.of(OrderType.Invite)],
      sendId: [...this.of(OrderType.Send), ...notes],
    });
  }

  constructor() {
    this.deserialization(undefined);
  }

  deserialization(message: pb.OrderData | undefined): void {
    this.lists = new Map([
      [OrderType.Store, [...(message?.storeOrder ?? [])]],
      [OrderType.Mail, [...(message?.mailId ?? [])]],
      [OrderType.Notice, [...(message?.noticeId ?? [])]],
      [OrderType.Invite, [...(message?.inviteId ?? [])]],
      [OrderType.Send, (message?.sendId ?? []).filter((id) => !isNote(id))],
    ]);
  }
}
