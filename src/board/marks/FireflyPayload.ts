import { create } from '@bufbuild/protobuf';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';

/** The mark of the firefly event on an item. It ends with the event. */
export class FireflyPayload {
  /** Unix time in seconds when the event ends; 0 if there is no firefly. */
  eventEndTime = 0;

  get inEvent(): boolean {
    return this.eventEndTime > TickManager.timestamp;
  }

  get isValid(): boolean {
    return this.eventEndTime > 0;
  }

  /** True if the item can't be sold because of this mark. */
  get preventsSale(): boolean {
    return this.inEvent;
  }

  clean(): void {
    this.eventEndTime = 0;
  }

  /** Does nothing, because fireflies have no countdown. */
  stop(): void {}

  serialization(): pb.BoardFirefly {
    return create(pb.BoardFireflySchema, { eventEndTime: this.eventEndTime });
  }

  deserialization(record: pb.BoardFirefly | undefined): void {
    if (record) this.eventEndTime = record.eventEndTime ?? 0;
  }
}
