import { create } from '@bufbuild/protobuf';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';

/** A firefly on an item of the board: it lights the item for as long as the event runs, then it is gone. */
export class FireflyPayload {
  /** When its event ends, in server seconds; 0 while no firefly sits here. */
  eventEndTime = 0;

  get inEvent(): boolean {
    return this.eventEndTime > TickManager.timestamp;
  }

  get isValid(): boolean {
    return this.eventEndTime > 0;
  }

  /** The item can't be sold while the firefly sits on it. */
  get preventsSale(): boolean {
    return this.inEvent;
  }

  clean(): void {
    this.eventEndTime = 0;
  }

  /** Nothing runs that would have to stop: unlike balloons, fireflies have no countdown of their own. */
  stop(): void {}

  serialization(): pb.BoardFirefly {
    return create(pb.BoardFireflySchema, { eventEndTime: this.eventEndTime });
  }

  deserialization(record: pb.BoardFirefly | undefined): void {
    if (record) this.eventEndTime = record.eventEndTime ?? 0;
  }
}
