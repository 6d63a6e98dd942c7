import type { ResourceChange } from '#data/ResourceChange';
import type { Label } from '#engine/components/Label';
import type { Point } from '#engine/math';
import type { ResourceType } from '#framework/constants/ResourceDefine';

/** A change of a resource, with options for its animation. */
export interface UpResModel extends ResourceChange {
  /** True to add `addValue` to the number on the counter, instead of showing the saved amount. */
  readonly fake?: boolean | undefined;
  /** Seconds in which an icon moves to its target, after the icons have spread out. */
  readonly bezerTime?: number | undefined;
  readonly everyDelay?: number | undefined;
  readonly prefabName?: string | undefined;
  readonly butterFlyType?: number | undefined;
  readonly arc?: boolean | undefined;
  readonly animClear?: boolean | undefined;
}

/** Data for one animation of icons. */
export interface ResAnimationModel {
  resType: ResourceType;
  starPoint: Point;
  endPoint: Point;
  value?: number | undefined;
  isRealNumber?: boolean | undefined;
  arc?: boolean | undefined;
  animClear?: boolean | undefined;
  everyDelay?: number | undefined;
  bezerTime?: number | undefined;
  animScale?: number | undefined;
  prefabName?: string | undefined;
  butterFlyType?: number | undefined;
  /** Called when the first icon has arrived. */
  firstCall?: (() => void) | undefined;
  /**
   * Called for each icon that arrives. `count` is the number of all icons, or undefined if the animation shows spent
   * resources.
   */
  everyCall?: ((count?: number) => void) | undefined;
  /** Called when the last icon has arrived. */
  call?: (() => void) | undefined;
}

/** Data for a label that counts to a new number. Times are in seconds. */
export interface LabelAnimationModel {
  /** Number at the start. By default, the number that the label shows at that moment. */
  readonly curCount?: number | undefined;
  readonly targetCount: number;
  readonly targetLabel: Label | undefined;
  readonly delayTime?: number | undefined;
  readonly duration?: number | undefined;
  readonly call?: (() => void) | undefined;
}
