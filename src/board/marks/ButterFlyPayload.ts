import { Entry } from '#framework/Entry';
import { BaseActivityPayload } from './BaseActivityPayload';

export enum ButterFlyType {
  None = 0,
  Normal = 1,
  Binge = 2,
  Color = 3,
}

/** A butterfly that sits on an item; a coloured one turns plain when its time is over. */
export class ButterFlyPayload extends BaseActivityPayload {
  get type(): ButterFlyType {
    return this.dataType;
  }

  set type(type: ButterFlyType) {
    this.dataType = type;
  }

  get isNormal(): boolean {
    return this.type === ButterFlyType.Normal;
  }

  get isBinge(): boolean {
    return this.type === ButterFlyType.Binge;
  }

  get isColor(): boolean {
    return this.type === ButterFlyType.Color;
  }

  get needCounting(): boolean {
    return this.isColor;
  }

  onCountingEnd(): void {
    if (!this.isColor) return;
    Entry.getController('ButterFlyController')?.changeButterFlyType(this, ButterFlyType.Normal);
  }
}
