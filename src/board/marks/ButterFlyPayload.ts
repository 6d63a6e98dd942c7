import { packNumber } from '#config/packNumber';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum ButterFlyType {
  None = 0,
  Normal = 1,
  Binge = 2,
  Color = 3,
}

const MIN_LIFETIME_SECONDS = 900;

/** Seconds that a coloured butterfly stays coloured on an item of this level. */
export const colouredButterflySeconds = (level: number): number =>
  Math.max(packNumber('colouredButterflyLife') * 2 ** (level - 8), MIN_LIFETIME_SECONDS);

/** The mark of the butterfly event on an item. A coloured butterfly becomes a normal one after some time. */
export class ButterFlyPayload extends BaseActivityPayload<ButterFlyType> {
  readonly name = 'butterFly';

  get isColor(): boolean {
    return this.isSpecial;
  }

  lifetimeSeconds(level: number): number {
    return colouredButterflySeconds(level);
  }
}
