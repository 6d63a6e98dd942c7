import type { AtlasPlan } from '#content/art/AtlasPlan';
import { drawnItems } from '#content/art/items';
import { drawing, glint, type Item, type Picture, placed } from '#content/art/pictures';
import type { Table } from './Tables';

/** Types of items whose pictures have the same size at every level, such as producers. */
const PRODUCER_TYPES = new Set(['1', '2', '3', '6', '8', '15']);
/**
 * Groups of items whose pictures are in a separate atlas. It is loaded when one of these items is needed for the first
 * time.
 */
const LATE_GROUPS = new Set(['event', 'card']);
/** Type of the boxes from which the player chooses an item. An opened box is drawn in three layers. */
const CHOICE_BOX = '9';
const SMALLEST_SIZE = 66;
const SIZE_GROWTH = 14;
const PRODUCER_SIZE = 80;

const CELL = [-48, -48, 96, 96] as const;
const lid = drawing('opened-lid', CELL, placed(glint, 25, -27, 1.1));
const sparks = drawing('opened-sparks', CELL, placed(glint, -29, -22, 0.75) + placed(glint, 33, 12, 0.6));

/** Types of cells on the first board that show no item. */
const HIDDEN_TYPES = new Set(['1', '3']);

/**
 * Returns the pictures of all items in a table, by names such as "bread/item_bread_1f33e". Only item lines that are
 * visible on the first board are in `init.frames`.
 */
export function itemAtlases(
  { file, rows }: Table,
  firstBoard: Table,
): { readonly init: AtlasPlan; readonly other: AtlasPlan } {
  const seen = new Set(firstBoard.rows.filter(({ type = '' }) => !HIDDEN_TYPES.has(type)).map(({ item }) => item));
  const first = new Set(rows.filter(({ id }) => seen.has(id)).map(({ ownchain }) => ownchain));
  const steps = new Map<string, number>();
  for (const { ownchain = '', lv = '' } of rows) steps.set(ownchain, Math.max(steps.get(ownchain) ?? 1, Number(lv)));
  const init: { [name: string]: Picture } = {};
  const rare: { [name: string]: Picture } = {};
  const other: { [name: string]: Picture } = {};
  for (const { id, iconRes = '', ownchain = '', lv = '', isCreator = '' } of rows) {
    const [folder, atlas, picture, ...more] = iconRes.split('_');
    if (!folder || !atlas || !picture || more.length) {
      throw new Error(`${file}, id "${id}": the iconRes must be like "item_bread_1f33e", not "${iconRes}".`);
    }
    const producer = PRODUCER_TYPES.has(isCreator);
    const last = steps.get(ownchain) ?? 1;
    const step = Number(lv);
    const item: Item = {
      emoji: picture.replace(/-x3$/, ''),
      fit: producer
        ? PRODUCER_SIZE
        : Math.round(SMALLEST_SIZE + (last > 1 ? (SIZE_GROWTH * (step - 1)) / (last - 1) : SIZE_GROWTH)),
      at: [48, producer ? 43 : 46],
      three: picture.endsWith('-x3'),
      glint: !producer && last > 3 && step === last,
    };
    const frames = LATE_GROUPS.has(atlas) ? other : first.has(ownchain) ? init : rare;
    const whole: Picture = drawnItems[picture] ?? {
      name: `${iconRes} of item ${id}`,
      box: CELL,
      scale: 2,
      art: { item },
    };
    frames[`${atlas}/${iconRes}`] = whole;
    if (isCreator === CHOICE_BOX) {
      Object.assign(frames, { [`${atlas}/${iconRes}_body`]: whole, [`${atlas}/${iconRes}_cover`]: lid });
      frames[`${atlas}/${iconRes}_particle`] = sparks;
    }
  }
  return { init: { frames: init, rare }, other: { frames: other } };
}

/**
 * Returns the pictures for an event with its own board. All its items are loaded together, so there is only one atlas.
 */
export function boardAtlas(items: Table): AtlasPlan {
  const { init, other } = itemAtlases(items, { file: items.file, rows: [] });
  return { frames: { ...init.frames, ...init.rare, ...other.frames } };
}
