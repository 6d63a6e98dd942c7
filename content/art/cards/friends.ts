// Characters: a drawn body with an emoji as its head.
import { group, oval, path, rect, sticker } from '../pictures';

const bodies: { readonly [head: string]: readonly [coat: string, apron: string] } = {
  '1f430': ['coral', 'milk'],
  '1f98a': ['leaf', 'gold'],
  '1f43b': ['blue', 'dark'],
  '1f43c': ['plum', 'pink'],
  '1f431': ['mint', 'milk'],
  '1f436': ['gold', 'coral'],
  '1f437': ['blue', 'milk'],
  '1f428': ['pink', 'milk'],
  '1f981': ['coral', 'gold'],
  '1f438': ['plum', 'gold'],
  '1f42d': ['gold', 'milk'],
  '1f42e': ['leaf', 'milk'],
  '1f42f': ['blue', 'gold'],
  '1f439': ['pink', 'gold'],
  '1f43a': ['plum', 'milk'],
  '1f99d': ['mint', 'gold'],
};

export const isFriend = (code: string): boolean => code in bodies;

/** Height of a character from the feet to the ears, in units of the drawing. */
export const FRIEND_HEIGHT = 198;

/** Angles of the left and right arm in degrees. 0 is an arm that hangs down. */
const poses = {
  stand: [24, -24],
  up: [142, -142],
  wave: [24, -138],
  hug: [-38, 38],
  point: [24, -96],
  wide: [82, -82],
} satisfies { readonly [pose: string]: readonly [number, number] };
export type Pose = keyof typeof poses;
export const isPose = (word: string): word is Pose => word in poses;

/**
 * Returns a character whose feet are at the origin. With `sits`, the character sits and shows its soles. `nod` is the
 * angle of the head in degrees.
 */
export function friend(head: string, { pose = 'stand' as Pose, sits = false, nod = 0 } = {}): string {
  const [coat = 'coral', apron = 'milk'] = bodies[head] ?? [];
  const [left, right] = poses[pose];
  // Parts that do not touch share one filter, because filters are slow to render.
  const clay = (...parts: readonly string[]) => `<g filter="url(#c1)">${parts.join('')}</g>`;
  const arms = clay(
    group(`rotate(${left} -36 -72)`, rect(-47, -82, 22, 52, 11, coat, '')),
    group(`rotate(${right} 36 -72)`, rect(25, -82, 22, 52, 11, coat, '')),
  );
  const raised = Math.abs(left) > 60 || Math.abs(right) > 60;
  const feet = (y: number, rx: number, ry: number) =>
    clay(oval(-24, y, rx, ry, 'dark', ''), oval(24, y, rx, ry, 'dark', ''));
  const body = [
    sits ? '' : feet(-8, 20, 11),
    raised ? arms : '',
    path('M-26 -92C-44 -66 -50 -36 -50 -20Q-50 -10 -38 -10H38Q50 -10 50 -20C50 -36 44 -66 26 -92Z', coat),
    path('M-24 -66H24Q30 -40 30 -24Q30 -18 24 -18H-24Q-30 -18 -30 -24Q-30 -40 -24 -66Z', apron, 'c1'),
    raised ? '' : arms,
    sits ? feet(-13, 16, 17) : '',
    group(`rotate(${nod} 0 -76)`, sticker(head, 0, -127.2, 136)),
  ];
  return group(sits ? 'translate(0 8)' : 'translate(0 0)', ...body);
}
