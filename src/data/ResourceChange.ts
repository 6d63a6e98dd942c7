import type { Point } from '#engine/math';
import type { EventName } from '#framework/constants/GameEnum';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { GetType } from './enums/GetType';

/** Data of the event `UP_RES`: the amount of a resource has changed. */
export interface ResourceChange {
  readonly resourceType: ResourceType;
  /** Negative if the resource was spent. */
  readonly addValue: number;
  /** True if there is no animation, or if the caller starts one itself. */
  readonly isNotShowAnimation?: boolean | undefined;
  /** True if the status bar shows the new amount immediately. */
  readonly forceUpdate?: boolean | undefined;
  /** True if the number of icons in the animation depends on the amount. For stars, it always does. */
  readonly isRealNumber?: boolean | undefined;
  /** Start of the animation in world coordinates. By default the middle of the screen. */
  readonly animationPoint?: Point | undefined;
  /** End of the animation in world coordinates. By default the counter of the resource, if the status bar has one. */
  readonly targetWorldPoint?: Point | undefined;
  readonly isNotSaveData?: boolean | undefined;
  readonly getType?: GetType | undefined;
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_RES]: ResourceChange;
  }
}
