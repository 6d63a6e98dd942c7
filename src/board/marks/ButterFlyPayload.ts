import { packNumber } from '#config/packNumber';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum ButterFlyType {
  None = 0,
  Normal = 1,
  Binge = 2,
  Color = 3,
}

const MIN_LIFETIME_SECONDS = 900;

/** Seconds that a coloured one keeps its colours, on a thing of that level. */
export const colouredButterflySeconds = (level: number): number =>
  Math.max(packNumber('colouredButterflyLife') * 2 ** (level - 8), MIN_LIFETIME_SECONDS);

/** A butterfly that sits on an item; a coloured one turns plain when its time is over. */
export class ButterFlyPayload extends BaseActivityPayload<ButterFlyType> {
  readonly name = 'butterFly';

  get isColor(): boolean {
    return this.isSpecial;
  }

  lifetimeSeconds(level: number): number {
    return colouredButterflySeconds(level);
  }
}
