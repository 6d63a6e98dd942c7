import { create } from '@bufbuild/protobuf';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';

/** A firefly that lights an item until its event ends. */
export class FireflyPayload {
  /** Server seconds; 0 for none. */
  eventEndTime = 0;

  get inEvent(): boolean {
    return this.eventEndTime > TickManager.timestamp;
  }

  get isValid(): boolean {
    return this.eventEndTime > 0;
  }

  /** Its thing can't be sold. */
  get holds(): boolean {
    return this.inEvent;
  }

  clean(): void {
    this.eventEndTime = 0;
  }

  /** It does not count: the event's end is the end of all. */
  stop(): void {}

  serialization(): pb.BoardFirefly {
    return create(pb.BoardFireflySchema, { eventEndTime: this.eventEndTime });
  }

  deserialization(record: pb.BoardFirefly | undefined): void {
    if (record) this.eventEndTime = record.eventEndTime ?? 0;
  }
}
