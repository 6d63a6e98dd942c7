import type { Point } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { statusBar } from '#shell/status/StatusBarViewController';

const DIAMOND_COUNT = 10;

/** Moves pictures of diamonds from an order to a small pig. Does not change the save. */
export function animateGems({ x, y }: Point, to: Point): void {
  const flight = { resourceType: ResourceType.Diamond, addValue: DIAMOND_COUNT, isRealNumber: true };
  const way = { animationPoint: { x: x + 100, y }, targetWorldPoint: to };
  statusBar()?.showResAnimationGetEveryCall({ ...flight, ...way }, undefined, undefined, false);
}
