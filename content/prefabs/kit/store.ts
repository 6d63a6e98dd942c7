// Parts that the store's pages and windows share, such as pictures of packs, crossed out prices and page buttons.
import type { RedDotType } from '#common/redDots/RedDotType';
import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { press, touch } from './buttons';
import { dotFor } from './marks';
import type { Sized } from './panels';
import { type Frame, icon, picture } from './picture';
import { type TextOptions, text, type } from './text';

export const PACKS = 'remote/-views/giftpack/textures/packs';
export const TITLES = 'remote/-views/giftpack/textures/Titles';
export const GOODS = 'remote/-views/store/textures/goods';
/** Atlas with the items of the main board, except those of the groups `event` and `card`. */
export const ITEMS = 'remote/-merge/init/icon_merge_items';

type Sheets = AtlasFrames;
type Sheet = keyof Sheets & string;

/** A picture of any atlas. Code can replace it by others of the same atlas. */
export const sheetPicture = <S extends Sheet>(
  name: string,
  sheet: S,
  shown: Sheets[S] & string,
  place: NodeProps = {},
  on: readonly NodeDraft[] = [],
): NodeDraft =>
  node(
    name,
    place,
    [
      part(Sprite, {
        sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw,
        spriteFrame: asset('spriteFrame', atlasFrame(sheet, shown)),
        atlas: asset('spriteAtlas', sheet),
      }),
    ],
    on,
  );

export type Stage = Extract<Sheets[typeof PACKS], `stage_${string}`>;
export type Pack = Exclude<Sheets[typeof PACKS], Stage>;

/** Size of a pack's picture before it is scaled. */
const PACK_SIZE = [255, 232] as const;
export const packPicture = (name: string, pack: Pack, times: number, place: Omit<NodeProps, 'size'> = {}): NodeDraft =>
  sheetPicture(name, PACKS, pack, { ...place, size: [PACK_SIZE[0] * times, PACK_SIZE[1] * times] });

/** A coloured background with a checked pattern, such as behind a pack. */
export const stage = (name: string, ground: Stage, place: Sized, on: readonly NodeDraft[] = []): NodeDraft => {
  const [width, height] = place.size;
  const cloth = picture('cloth', 'gingham-white', { size: [width - 22, height - 28], at: [0, 3] }, { tiled: true });
  return sheetPicture(name, PACKS, ground, place, [cloth, ...on]);
};

/** An old price, crossed out. The line is a child of the label, so that both are hidden together. */
export function crossedOut(name: string, price: string, style: TextOptions = {}): NodeDraft {
  const { size = 26, on } = style;
  const { data, parts } = text(name, price, { ...type.number, color: color.ink5, ...style, size });
  const strike = { size: [Math.round(size * (0.55 + 0.6 * price.length)), 4], angle: 8 } as const;
  return new NodeDraft(data, parts, [picture('strike', 'line', strike, { tint: on ? color.coral7 : color.coral5 })]);
}

/** The original price, crossed out, for goods with a discount. */
export const oldPrice = (price: string, place: Omit<NodeProps, 'size'> = {}, size = 26): NodeDraft =>
  node('org', { ...place, size: [58, 36] }, [], [crossedOut('orgPrice', price, { size })]);

/**
 * The button of a store page. Its node "select" is visible while the page is open, its node "unselect" while the page
 * is closed.
 */
export function pageButton(
  name: string,
  label: string,
  shown: Frame,
  chosen: boolean,
  news: readonly RedDotType[],
  place: Omit<NodeProps, 'size'>,
): NodeDraft {
  const face = (state: string, up: boolean, active: boolean) =>
    node(
      state,
      { active },
      [],
      [
        picture('tab', up ? 'tab-on' : 'tab-off', { size: [224, up ? 96 : 84], at: [0, up ? 6 : 0] }),
        icon('icon', up ? 64 : 54, { at: [-58, up ? 8 : 2] }, shown),
        text('label', label, {
          ...type.name,
          size: up ? 30 : 26,
          color: up ? color.coral7 : color.wood9,
          at: [28, up ? 8 : 2],
          width: 120,
        }),
      ],
    );
  return node(
    name,
    { ...touch, ...place, size: [224, 96] },
    [press()],
    [face('unselect', false, !chosen), face('select', true, chosen), dotFor(news, 'red_dot', { at: [96, 34] })],
  );
}
