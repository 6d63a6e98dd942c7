interface Placement {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  readonly angle: number;
}

export interface Pose {
  readonly from: Placement;
  readonly to: Placement;
  readonly delay: number;
}

/**
 * Returns the animations that fan out `count` cards to the left and to the right. The last card stays in place and has
 * no animation.
 */
export function createFan(count: number): readonly Pose[] {
  const ends = new Map([-1, 1].map((side) => [side, firstEnd(side)]));
  const poses: Pose[] = [];
  for (let card = count - 2; card >= 0; card--) {
    const side = card % 2 ? -1 : 1;
    const { placement: from, cards: k } = ends.get(side) ?? firstEnd(side);
    const to = {
      x: from.x + side * (70 - 10 * k),
      y: from.y - Math.min(5 * (k + 1), 15),
      scale: from.scale - 0.05,
      angle: from.angle - side * 4 * k,
    };
    const order = (count - 2 - card) / 2 - (side > 0 ? 1 : 0);
    poses[card] = { from, to, delay: Math.max(0, 0.1 * order) };
    ends.set(side, { placement: to, cards: k + 1 });
  }
  return poses;
}

const firstEnd = (side: number) => ({ placement: { x: 0, y: 0, scale: 1, angle: -6 * side } as Placement, cards: 0 });
