import { Entry } from '#framework/Entry';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum BalloonType {
  NONE = 0,
  NORMAL = 1,
  BINGE = 2,
  /** A naughty one: it counts down and may run away. */
  LIMIT = 3,
}

/** A balloon tied to an item. */
export class BalloonPayload extends BaseActivityPayload {
  get type(): BalloonType {
    return this.dataType;
  }

  set type(type: BalloonType) {
    this.dataType = type;
  }

  get isNormal(): boolean {
    return this.type === BalloonType.NORMAL;
  }

  get isBinge(): boolean {
    return this.type === BalloonType.BINGE;
  }

  get isLimit(): boolean {
    return this.type === BalloonType.LIMIT;
  }

  get needCounting(): boolean {
    return this.isLimit;
  }

  onCountingEnd(): void {
    if (!this.isLimit) return;
    Entry.getController('BalloonController')?.changeBalloonType(this, BalloonType.NORMAL);
  }
}
