// Flat pictures for the animated entrances, drawn from their figures. Apps for Android and iOS show them.
import type { ButtonSpineInfo } from '#activity/entrances/ButtonDefine';
import * as columns from '#activity/entrances/columns';
import { ButtonSpineInfoMap } from '#activity/entrances/looks';
import { figures } from '../anim/figures.mjs';
import { firstPose } from '../anim/skeleton';
import type { AtlasPlan } from './AtlasPlan';
import { drawing, group, type Picture } from './pictures';
import { joinPieces } from './roomIcons';

/** Width and height of a picture in design pixels. */
const SIDE = 64;
/** Width and height of the node that shows the picture (prefabs/kit/entrances.ts). */
const NODE_SIDE = 86;
/** Scale of figures in the same prefab. */
const FIGURE_SCALE = 0.8;
/** Distance of the picture's centre from the middle of the entrance. Figures have it, too, if they have no position. */
const CENTRE_Y = 7;
const FIGURE_FOLDER = 'remote/-activity/entrybuttons-j/spine/';

/** Returns the offset that moves the span from `start` to `end` into the picture. */
const offsetInside = (start: number, end: number): number =>
  Math.max(-SIDE / 2 - start, 0) + Math.min(SIDE / 2 - end, 0);

/**
 * Draws a figure in the size and position that it has on its entrance. If it is larger than the picture, it is scaled
 * down or moved. Returns an empty list if the figure does not exist.
 */
function flatPicture(
  name: string,
  { fileName, anim, path = FIGURE_FOLDER, scale = 1, position = { x: 0, y: CENTRE_Y } }: ButtonSpineInfo,
): readonly (readonly [name: string, picture: Picture])[] {
  const figure = figures[`${path}${fileName}`]?.();
  if (!figure) return [];
  const { svg, area } = joinPieces(firstPose(figure, anim));
  const [left, top, right, bottom] = area;
  const perUnit = SIDE / NODE_SIDE;
  const size = Math.min(FIGURE_SCALE * scale * perUnit, SIDE / (right - left), SIDE / (bottom - top));
  const [x, y] = [position.x * perUnit, (CENTRE_Y - position.y) * perUnit];
  const dx = x + offsetInside(x + left * size, x + right * size);
  const dy = y + offsetInside(y + top * size, y + bottom * size);
  const box = [-SIDE / 2, -SIDE / 2, SIDE, SIDE] as const;
  return [[name, drawing(name, box, group(`translate(${dx} ${dy}) scale(${size})`, svg))]];
}

const figuresNamed = (start: string): readonly string[] =>
  Object.keys(figures)
    .filter((path) => path.startsWith(FIGURE_FOLDER + start))
    .map((path) => path.slice(FIGURE_FOLDER.length));

/** Entrances that always have the same figure. */
const fixed = Object.values(columns)
  .flat()
  .flatMap(({ activityType, clientActivityType, clientButtonType }) => {
    const info = ButtonSpineInfoMap[clientActivityType ?? clientButtonType ?? 0];
    const event = `icon_activity_${activityType}_${clientActivityType}`;
    return info ? flatPicture(activityType === undefined ? `icon_client_btn_${clientButtonType}` : event, info) : [];
  });

/** Figures of entrances that change with the tables or the calendar, by the name of the flat picture. */
const changing = [
  ['icon_activity_18_1004', 'littlestall'],
  ...figuresNamed('icon_three_').map((name) => [name, name]),
  ...figuresNamed('week').map((name) => [`icon_${name}`, name]),
] as const;

export const flatPictures: { readonly [name: string]: Picture } = Object.fromEntries([
  ...fixed,
  ...changing.flatMap(([name = '', fileName]) => flatPicture(name, { fileName, anim: 'idle' })),
]);

export const flatEntrances = {
  'remote/-activity/entrybuttons-j/icon/flat_icon': { frames: flatPictures },
} satisfies { readonly [path: string]: AtlasPlan };
