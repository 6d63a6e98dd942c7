// Areas of the collection book: one for each item line, with four items in a row.
import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { AssetHolder } from '#framework/views/AssetHolder';
import { press } from './buttons';
import { lookUp } from './cells';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';

const BOOK = 'remote/-views/atlas/textures/book';
export type BookFrame = AtlasFrames[typeof BOOK];
export const bookFrame = (name: BookFrame) => asset('spriteFrame', atlasFrame(BOOK, name));
export const bookSprite = (name: BookFrame, place: NodeProps = {}) =>
  part(Sprite, { sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw, spriteFrame: bookFrame(name) });

export const CELL_SIDE = 111;
const [COLUMN_GAP, ROW_GAP] = [35, 15];
export const PAGE_WIDTH = 4 * CELL_SIDE + 3 * COLUMN_GAP;
/** Height of the name and the description above the first row. */
const HEADER_HEIGHT = 116;
export const pageHeight = (count: number): number => {
  const rows = Math.ceil(count / 4);
  return CELL_SIDE * rows + 10 * (rows - 1) + 160;
};

/** The cell of an item. The item's picture and its unclaimed reward are drawn in other layers, above all cells. */
export const bookCell = (locked = true, last = false, place: NodeProps = {}): NodeDraft => {
  const where: NodeProps = { ...place, size: [CELL_SIDE, CELL_SIDE] };
  const children = [
    node('lock', { active: locked }, [], [picture('parcel', 'tile-box', { size: [CELL_SIDE, CELL_SIDE] })]),
    picture('direction', 'onward', { at: [CELL_SIDE / 2 + COLUMN_GAP / 2, 0], scale: 0.8, active: !last }),
  ];
  return node('atlas_item', where, [sprite('tile-a', where), press(), lookUp(children)], children);
};

export interface BookPage {
  readonly title: string;
  readonly description: string;
  /**
   * Paths of the item pictures, sorted by item level. The first `claimedCount` items show their picture. The next
   * `unclaimedCount` items show a diamond instead, because their rewards are not claimed yet.
   */
  readonly itemPictures: readonly string[];
  readonly claimedCount: number;
  readonly unclaimedCount: number;
}

/**
 * The area of one item line in the collection book. `at` is the middle of its upper edge. Without `filled`, the area is
 * empty, and code fills it in the game.
 */
export function bookPage(filled?: BookPage, at?: readonly [number, number]): NodeDraft {
  const itemPictures = filled?.itemPictures ?? [];
  const height = pageHeight(itemPictures.length || 4);
  const spots = itemPictures.map((shown, i) => {
    const [column, row] = [i % 4, Math.floor(i / 4)];
    const place = [
      (column - 1.5) * (CELL_SIDE + COLUMN_GAP),
      -HEADER_HEIGHT - (row + 0.5) * CELL_SIDE - row * ROW_GAP,
    ] as const;
    return { shown, i, place };
  });
  const container = node(
    'item_container',
    {},
    [],
    [
      ...spots.map(({ i, place }) =>
        bookCell(
          i >= (filled?.claimedCount ?? 0) + (filled?.unclaimedCount ?? 0),
          (i + 1) % 4 === 0 || i + 1 === itemPictures.length,
          {
            at: place,
          },
        ),
      ),
      ...spots.flatMap(({ shown, i, place }) => {
        if (i < (filled?.claimedCount ?? 0))
          return [
            node('thing', { at: place }, [
              part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: asset('spriteFrame', shown) }),
            ]),
          ];
        if (i < (filled?.claimedCount ?? 0) + (filled?.unclaimedCount ?? 0))
          return [node('prize', { at: place, size: [92, 92] }, [bookSprite('handbook_02', { size: [92, 92] })])];
        return [];
      }),
    ],
  );
  const band = { size: [248, 56], at: [0, -34] } as const;
  const children = [
    node('item_title_bg', band, [bookSprite('band', band)]),
    text('item_words', filled?.description ?? '', { ...type.body, size: 22, at: [0, -84], width: PAGE_WIDTH }),
    container,
    text('title', filled?.title ?? '', { ...type.name, on: 'coral', at: [0, -31] }),
  ];
  return node(
    'item_area',
    { size: [PAGE_WIDTH + 60, height], anchor: [0.5, 1], ...(at && { at }) },
    [lookUp(children), part(AssetHolder, { prefabs: [asset('prefab', 'remote/-views/atlas/atlas_item')] })],
    children,
  );
}

export const tabIcon = (name: string, shown: BookFrame, chosen: boolean): NodeDraft =>
  node(name, { at: [0, chosen ? 50 : 45], size: [84, 84] }, [bookSprite(shown, { size: [84, 84] })]);
export const dot = (name: string, at: readonly [number, number], active: boolean): NodeDraft =>
  icon(name, 34, { at, active }, 'dot');
