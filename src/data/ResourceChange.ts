import type { Point } from '#engine/math';
import type { EventName } from '#framework/GameEnum';
import type { ResourceType } from '#framework/ResourceDefine';
import type { GetType } from './GetType';

/** A resource has changed in the save. */
export interface ResourceChange {
  readonly resourceType: ResourceType;
  /** Negative for what was spent. */
  readonly addValue: number;
  /** The caller shows it itself, or nobody does. */
  readonly isNotShowAnimation?: boolean | undefined;
  /** The counter shows the new amount at once. */
  readonly forceUpdate?: boolean | undefined;
  /** As many icons as the amount says. */
  readonly isRealNumber?: boolean | undefined;
  /** Where the icons start; the middle of the screen without it. */
  readonly animationPoint?: Point | undefined;
  /** Where they land instead of the counter. */
  readonly targetWorldPoint?: Point | undefined;
  readonly isNotSaveData?: boolean | undefined;
  readonly getType?: GetType | undefined;
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_RES]: ResourceChange;
  }
}
