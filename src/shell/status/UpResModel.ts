import type { ResourceChange } from '#data/ResourceChange';
import type { Label } from '#engine/components/Label';
import type { Point } from '#engine/math';
import type { ResourceType } from '#framework/ResourceDefine';

/** A change of a resource, and how its flight to the counter looks. */
export interface UpResModel extends ResourceChange {
  /** Not in the save yet: the counter counts up from what it shows. */
  readonly fake?: boolean | undefined;
  /** Seconds on the way to the counter, and between two icons. */
  readonly bezerTime?: number | undefined;
  readonly everyDelay?: number | undefined;
  readonly prefabName?: string | undefined;
  readonly butterFlyType?: number | undefined;
  readonly arc?: boolean | undefined;
  readonly animClear?: boolean | undefined;
}

/** One flight of icons, as the bar orders it. */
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
  /** The first icon has landed. */
  firstCall?: (() => void) | undefined;
  /** With the number of icons, or nothing where something is paid. */
  everyCall?: ((count?: number) => void) | undefined;
  /** The last icon has landed. */
  call?: (() => void) | undefined;
}

/** How a number runs on a label; times in seconds. */
export interface LabelAnimationModel {
  /** Without it the count begins with what the label shows by then. */
  readonly curCount?: number | undefined;
  readonly targetCount: number;
  readonly targetLabel: Label | undefined;
  readonly delayTime?: number | undefined;
  readonly duration?: number | undefined;
  readonly call?: (() => void) | undefined;
}
