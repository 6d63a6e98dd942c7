import { packNumber } from '#config/packNumber';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum BalloonType {
  NONE = 0,
  NORMAL = 1,
  BINGE = 2,
  /** A naughty one: it counts down and may run away. */
  LIMIT = 3,
}

/** Seconds that a naughty one stays, on a thing of that level. */
export const naughtyBalloonSeconds = (level: number): number => packNumber('naughtyBalloonLife') + 3 * 2 ** (level - 1);

/** A balloon tied to an item. */
export class BalloonPayload extends BaseActivityPayload<BalloonType> {
  readonly name = 'balloon';

  get isLimit(): boolean {
    return this.isSpecial;
  }

  lifetimeSeconds(level: number): number {
    return naughtyBalloonSeconds(level);
  }
}
