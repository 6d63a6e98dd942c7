import { packNumber } from '#config/packNumber';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum BalloonType {
  NONE = 0,
  NORMAL = 1,
  BINGE = 2,
  /** A naughty balloon. It has a countdown. */
  LIMIT = 3,
}

/** Seconds until a naughty balloon on an item of this level becomes a normal one. */
export const naughtyBalloonSeconds = (level: number): number => packNumber('naughtyBalloonLife') + 3 * 2 ** (level - 1);

/** The mark of the balloon event on an item. */
export class BalloonPayload extends BaseActivityPayload<BalloonType> {
  readonly name = 'balloon';

  get isLimit(): boolean {
    return this.isSpecial;
  }

  lifetimeSeconds(level: number): number {
    return naughtyBalloonSeconds(level);
  }
}
