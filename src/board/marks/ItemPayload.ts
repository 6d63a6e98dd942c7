import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { BalloonPayload } from './BalloonPayload';
import type { BaseActivityPayload } from './BaseActivityPayload';
import { ButterFlyPayload } from './ButterFlyPayload';
import { FireflyPayload } from './FireflyPayload';

/** The marks of live events that an item carries with it. */
export class ItemPayload {
  butterFly: ButterFlyPayload | undefined;
  balloon: BalloonPayload | undefined;
  firefly: FireflyPayload | undefined;

  get hasButterFly(): boolean {
    return this.butterFly?.isValid ?? false;
  }

  get hasBalloon(): boolean {
    return this.balloon?.isValid ?? false;
  }

  get hasFirefly(): boolean {
    return this.firefly?.isValid ?? false;
  }

  clearButterFly(): void {
    end(this.butterFly);
    this.butterFly = undefined;
  }

  clearBalloon(): void {
    end(this.balloon);
    this.balloon = undefined;
  }

  clearFirefly(): void {
    this.firefly?.clean();
    this.firefly = undefined;
  }

  /** The item has left play: what is still read of its marks stays, but none of them counts on. */
  stop(): void {
    end(this.butterFly);
    end(this.balloon);
  }

  serialization(): pb.BoardItemPayload | undefined {
    if (!this.hasButterFly && !this.hasBalloon && !this.firefly) return undefined;
    const record = create(pb.BoardItemPayloadSchema);
    if (this.butterFly) record.butterFly = this.butterFly.serialization();
    if (this.balloon) record.balloon = this.balloon.serialization();
    if (this.firefly) record.firefly = this.firefly.serialization();
    return record;
  }

  deserialization(record: pb.BoardItemPayload | undefined): void {
    if (!record) return;
    this.stop();
    this.butterFly = new ButterFlyPayload();
    this.balloon = new BalloonPayload();
    this.firefly = new FireflyPayload();
    this.butterFly.deserialization(record.butterFly);
    this.balloon.deserialization(record.balloon);
    this.firefly.deserialization(record.firefly);
  }

  /** Marks that the record lacks are gone. */
  override(record: pb.BoardItemPayload | undefined): void {
    if (!record) return;
    if (record.butterFly) {
      this.butterFly ??= new ButterFlyPayload();
      this.butterFly.deserialization(record.butterFly);
    } else this.clearButterFly();
    if (record.balloon) {
      this.balloon ??= new BalloonPayload();
      this.balloon.deserialization(record.balloon);
    } else this.clearBalloon();
    if (record.firefly) {
      this.firefly ??= new FireflyPayload();
      this.firefly.deserialization(record.firefly);
    } else this.clearFirefly();
  }
}

function end(mark: BaseActivityPayload | undefined): void {
  mark?.unregisterAllCoolDownIntervalListeners();
  mark?.stopCounting();
}
