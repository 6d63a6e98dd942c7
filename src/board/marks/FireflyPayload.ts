import { create } from '@bufbuild/protobuf';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';

/** The mark of an item that the firefly event lights for some time. */
export class FireflyPayload {
  /** Unix time in seconds until which the item is lit; 0 by default. */
  eventEndTime = 0;

  get inEvent(): boolean {
    return this.eventEndTime > TickManager.timestamp;
  }

  get isValid(): boolean {
    return this.eventEndTime > 0;
  }

  get preventsSale(): boolean {
    return this.inEvent;
  }

  clean(): void {
    this.eventEndTime = 0;
  }

  /** Does nothing, because this mark has no countdown. */
  stop(): void {}

  serialization(): pb.BoardFirefly {
    return create(pb.BoardFireflySchema, { eventEndTime: this.eventEndTime });
  }

  deserialization(record: pb.BoardFirefly | undefined): void {
    if (record) this.eventEndTime = record.eventEndTime ?? 0;
  }
}
