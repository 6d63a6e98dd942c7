// Pictures of the chapter map: the finished rooms, and the character of each chapter.
// A new room or chapter in the tables needs no change in this file.
import { readFileSync } from 'node:fs';
import { rooms } from '../anim/rooms.mjs';
import type { AtlasPlan } from './AtlasPlan';
import { drapes } from './drapes';
import { drawing, emoji, group, inner, kit, lettered, type Picture, sticker } from './pictures';

const content = new URL('../', import.meta.url);
const texts = JSON.parse(readFileSync(new URL('texts/zh.json', content), 'utf8')) as { readonly [key: string]: string };
/** Returns the rows of a table. Each row is a function that takes the name of a column and returns the cell. */
const rowsOf = (table: string) => {
  const [head = '', ...rows] = readFileSync(new URL(`tables/${table}.tsv`, content), 'utf8')
    .trimEnd()
    .split('\n');
  const columns = head.split('\t');
  return rows.map((row) => {
    const cells = row.split('\t');
    return (name: string) => cells[columns.indexOf(name)] ?? '';
  });
};
/** Rooms of live events. */
const guests = rowsOf('vipareas');
const chapters = rowsOf('chapters').map((chapter) => ({
  name: texts[chapter('chapterName')] ?? '',
  rooms: [
    ...chapter('belongArea').split(','),
    ...guests.filter((room) => room('linkchapter') === chapter('id')).map((room) => room('id')),
  ],
}));

/** Heads of the characters on the chapter cards, in the order of the chapters. */
const heads = ['1f430', '1f98a', '1f43c', '1f43b', '1f431', '1f438'];

/**
 * The map shows a part of the 750 x 1334 room picture: `TOP` is its upper edge, `HEIGHT` its height. `WIDTH` is the
 * width of the smaller picture that is stored.
 */
const [TOP, HEIGHT, WIDTH] = [352, 542, 390];
const SCALE = WIDTH / 750;

function highlight(id: string): Picture | undefined {
  const room = rooms[id];
  if (!room) return undefined;
  const things = Object.values(room.objects).flatMap(({ spot: [left, up], levels }) =>
    levels
      .flatMap((added, level) => added.map((thing) => ({ thing, z: thing[2]?.z ?? (level + 1) * 10 })))
      .sort((a, b) => a.z - b.z)
      .map(({ thing: [picture, [x, y], { scale = 1, turn = 0, alpha = 1 } = {}] }) =>
        group(
          `translate(${375 + left + x} ${667 - up - y}) rotate(${-turn}) scale(${scale})`,
          `<g opacity="${alpha}">${inner(picture)}</g>`,
        ),
      ),
  );
  const [width, height] = [WIDTH, HEIGHT * SCALE];
  return drawing(
    `room-${id}`,
    [0, 0, width, height],
    `<clipPath id="corners"><rect width="${width}" height="${height}" rx="18"/></clipPath><g clip-path="url(#corners)">${group(`scale(${SCALE}) translate(0 ${-TOP})`, inner(room.walls), ...things)}</g>`,
    { whole: true },
  );
}

const INK = ['#4A2A3C', '#8A7680'] as const;
const title = (name: string, colour: string) =>
  drawing(`chapter-${name}`, [-90, -20, 180, 40], lettered(name, 0, 9, Math.min(26, 168 / name.length), colour), {
    whole: true,
  });
const grey =
  '<filter id="pale" color-interpolation-filters="sRGB"><feColorMatrix type="saturate" values="0"/><feComponentTransfer><feFuncR type="linear" slope=".72" intercept=".2"/><feFuncG type="linear" slope=".72" intercept=".19"/><feFuncB type="linear" slope=".72" intercept=".2"/></feComponentTransfer></filter>';
const face = (code: string, pale: boolean) =>
  drawing(
    `face-${code}${pale ? '-pale' : ''}`,
    [-64, -64, 128, 128],
    pale ? `${grey}<g filter="url(#pale)">${sticker(code, 0, 0, 124)}</g>` : sticker(code, 0, 0, 124),
    { whole: true },
  );

/** Number of room pictures that fit on a texture page. The others are loaded when the player sees them. */
const ROOMS_PER_PAGE = 6;

/** Atlases by path. The folders are called "chapater" (misspelled), because the game loads them by this name. */
export const chapterAtlases: { readonly [path: string]: AtlasPlan } = Object.fromEntries(
  chapters.flatMap(({ name, rooms: ids }, i) => {
    const folder = `remote/-chapterResource/chapater${i + 1}`;
    const code = heads[i % heads.length] ?? '1f430';
    const shown = ids.flatMap((id) => {
      const picture = highlight(id);
      return picture ? [[id, picture] as const] : [];
    });
    return [
      [
        `${folder}/highlight`,
        {
          frames: Object.fromEntries(shown.slice(0, ROOMS_PER_PAGE)),
          rare: Object.fromEntries(shown.slice(ROOMS_PER_PAGE)),
        },
      ],
      [
        `${folder}icon/texture`,
        {
          frames: {
            chapter_name: title(name, INK[0]),
            chapter_name_gray: title(name, INK[1]),
            character: face(code, false),
            character_gray: face(code, true),
          },
        },
      ],
    ];
  }),
);

const rosy =
  '<filter id="rosy" color-interpolation-filters="sRGB"><feColorMatrix type="hueRotate" values="-52"/></filter>';
/** One bend of the path through the meadow. */
const half = (width: number, colour: string, more = '') =>
  `<path d="M375 -4C375 126 66 110 66 240S375 354 375 484" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`;
const flower = (code: string, x: number, y: number, size: number) =>
  `<ellipse cx="${x}" cy="${y + size * 0.44}" rx="${size * 0.36}" ry="${size * 0.09}" fill="#4A2A3C" fill-opacity=".16"/>${sticker(code, x, y, size)}`;
export const mapParts: { readonly [frame: string]: Picture } = {
  build_progress: kit('bar-fill'),
  build_progress_2: kit(
    'bar-fill',
    {},
    { name: 'bar-fill-pink', wrap: (svg) => group('', `${rosy}<g filter="url(#rosy)">${svg}</g>`) },
  ),
  res_0: emoji('2b50', 60),
  icon_heart: emoji('2764-fe0f', 60),
  /** One row of the meadow. Every second row is mirrored, so that the path winds. */
  row: drawing(
    'row',
    [0, 0, 750, 480],
    `<clipPath id="r"><rect width="750" height="480"/></clipPath><g clip-path="url(#r)">${half(96, '#6FBF62', 'stroke-opacity=".5" transform="translate(0 7)"')}${half(92, '#FFF1D0')}${half(72, '#F7DAA6')}${half(8, '#FFF7E8', 'stroke-dasharray="4 30" stroke-linecap="round"')}${flower('1f333', 706, 176, 130)}${flower('1f337', 712, 330, 54)}${flower('1f33c', 38, 410, 50)}${flower('1f344', 690, 430, 44)}</g>`,
    { whole: true },
  ),
  drapes,
};

const far = (code: string) => sticker(code, 0, 0, 108);
export const chapterCards: { readonly [frame: string]: Picture } = {
  character_bg_grey: kit('chapter-grey'),
  character_bg01: kit('chapter-gold'),
  character_bg02: kit('chapter-mint'),
  comming_soon: title('敬请期待', INK[1]),
  character00: drawing('unknown', [-64, -64, 128, 128], `${grey}<g filter="url(#pale)">${far('1f381')}</g>`, {
    whole: true,
  }),
};
