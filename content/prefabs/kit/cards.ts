// Parts of cards and card groups. An album draws each kind of part, such as all names, in its own layer. So the
// position of a part is relative to the middle of its card (202 x 294) or group (214 x 304).
import { atlasFrame } from '#engine/assets/formats';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { color, fontSize } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { AssetHolder } from '#framework/views/AssetHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { progressBar } from './bars';
import { press } from './buttons';
import { lookUp } from './cells';
import { icon, inline, picture, sprite } from './picture';
import { type TextOptions, text, type } from './text';

export const CARD_CONTENT = 'remote/-card/face/card_content';
export const CARD_BACK = 'remote/-card/face/card_back';
export const CARD_GROUP = 'remote/-card/face/card_group';
type ContentFrame = AtlasFrames[typeof CARD_CONTENT];
type BackFrame = AtlasFrames[typeof CARD_BACK];
type GroupFrame = AtlasFrames[typeof CARD_GROUP];

export const COLUMN_WIDTH = 234;
export const CARD_ROW_HEIGHT = 310;
export const GROUP_ROW_HEIGHT = 320;
const PICTURE_PLACE = { at: [0, 36], size: [182, 204] } as const;
const LOCK_POSITION = [-72, -116] as const;
const COVER_PLACE = { at: [0, 42], size: [182, 204] } as const;

const shown = (name: string, frame: AssetRef, place: NodeProps = {}, more: readonly ComponentDraft[] = []): NodeDraft =>
  node(name, place, [
    part(Sprite, { sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw, spriteFrame: frame }),
    ...more,
  ]);
const content = (name: string, frame: ContentFrame, place?: NodeProps) =>
  shown(name, asset('spriteFrame', atlasFrame(CARD_CONTENT, frame)), place);
const back = (name: string, frame: BackFrame, place?: NodeProps) =>
  shown(name, asset('spriteFrame', atlasFrame(CARD_BACK, frame)), place);
const sign = (name: string, frame: GroupFrame, place?: NodeProps) =>
  shown(name, asset('spriteFrame', atlasFrame(CARD_GROUP, frame)), place);
/** A picture. Without `frame`, it is empty until code sets the image. */
const emptyPicture = (name: string, place: NodeProps, frame?: AssetRef) =>
  frame ? shown(name, frame, place) : node(name, place, [part(Sprite)]);
const translated = (name: string, words: string, options: TextOptions) =>
  text(name, words, options, [part(i18nLabel, { i18nKey: words })]);

/** A small prefab. Code finds its nodes and the `atlases` by name. */
export const template = (
  name: string,
  size: readonly [number, number],
  children: readonly NodeDraft[],
  atlases: readonly string[] = [],
): NodeDraft =>
  node(
    name,
    { size },
    [
      lookUp(children),
      ...(atlases.length ? [part(AssetHolder, { atlas: atlases.map((path) => asset('spriteAtlas', path)) })] : []),
    ],
    children,
  );
/** A row of an album. Nodes that code adds are placed side by side, from left to right. */
export const rowOf = (name: string, height: number): NodeDraft =>
  node(name, { size: [COLUMN_WIDTH * 3, height] }, [part(Layout, { type: LayoutType.Horizontal })]);

export interface CardLook {
  readonly level?: number;
  readonly season?: boolean;
  /** Number of the card's colour, as `bgColour` in the tables of cards. */
  readonly colour?: number;
  readonly name?: string;
  readonly index?: string;
  readonly count?: number;
  readonly isNew?: boolean;
  readonly picture?: AssetRef;
}
const typeOf = ({ level = 1 }: CardLook) => (level >= 5 ? 2 : level >= 3 ? 1 : 0);
const sideOf = ({ season }: CardLook) => (season ? 2 : 1);
/** Returns a font size that stays readable if the card is shown at `scale`. */
const readable = (size: number, scale: number): number => Math.max(size, Math.ceil(fontSize.least / scale));
/** Largest font size with which a name of five characters fits on the card. */
const MAX_NAME_SIZE = 30;
const nameColours = [0xa08b79, 0x5196a3, 0xa85c01] as const;

const pips = (frame: ContentFrame, count: number, y: number): NodeDraft =>
  node(
    'moon_container',
    { at: [0, y], size: [32, 32] },
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: -5 })],
    Array.from({ length: count }, (_, i) => content(`moon_${i + 1}`, frame)),
  );

/** The parts of the front of a card. */
export const cardPieces = {
  ground: (look: CardLook = {}, names = { bg: 'bg', bottom: 'bottom', cover: 'cover' }): readonly NodeDraft[] => [
    content(names.bg, `card_bg_${typeOf(look)}`),
    content(names.bottom, `card_bottom_${sideOf(look)}_${look.colour ?? 1}` as ContentFrame, { at: [0, -102] }),
    content(names.cover, `card_bottom_cover_${sideOf(look)}`, { at: [0, -102], active: typeOf(look) === 2 }),
  ],
  /** The edge of a second card behind this one. Visible if the player has this card more than once. */
  spare: (look: CardLook = {}) =>
    content('inclined_bg', `card_bg_${typeOf(look)}`, { at: [5, 1], angle: -5, active: (look.count ?? 1) > 1 }),
  icon: (look: CardLook = {}) => emptyPicture('icon', PICTURE_PLACE, look.picture),
  name: (look: CardLook = {}, scale = 1) =>
    translated('name', look.name ?? '卡片', {
      ...type.name,
      size: Math.min(MAX_NAME_SIZE, readable(24, scale)),
      color: nameColours[typeOf(look)] ?? color.ink9,
      at: [0, -90],
      width: 164,
    }),
  index: (look: CardLook = {}, scale = 1) =>
    text('index', look.index ?? '1:1', {
      ...type.number,
      size: readable(fontSize.least, scale),
      color: color.white,
      at: [0, -125],
    }),
  pips: (look: CardLook = {}) => pips('moon_real', look.level ?? 1, 127),
  season: (look: CardLook = {}, name = 'match_tag') =>
    content(name, 'tag_season', { at: [-78, -48], active: look.season ?? false }),
  fresh: (look: CardLook = {}) => content('new_tag', 'tag_new', { at: [74, 134], active: look.isNew ?? false }),
  countGround: (look: CardLook = {}) =>
    content('tag_count', 'tag_count', { at: [78, -56], active: (look.count ?? 1) > 1 }),
  count: (look: CardLook = {}, scale = 1) =>
    text('count', `${look.count ?? 1}`, {
      ...type.number,
      size: readable(26, scale),
      color: color.white,
      on: 'blue',
      at: [78, -55],
      active: (look.count ?? 1) > 1,
    }),
  bubble: (look: CardLook = {}) =>
    node(
      'bubble',
      { at: [0, -40], size: [104, 62], active: look.isNew ?? false },
      [],
      [content('bubble_ground', 'bubble_energy'), icon('energy', 40, { at: [-22, 3] }, 'res_1')],
    ),
  energy: (look: CardLook = {}, amount = 'x2') =>
    text('number', amount, { ...type.number, size: 24, at: [20, -37], active: look.isNew ?? false }),
};

export const cardBackPieces = {
  back: (look: CardLook = {}) => back('back', `card_back_${sideOf(look)}_${typeOf(look)}`),
  pips: (look: CardLook = {}) => pips(`moon_${sideOf(look)}_${typeOf(look)}`, look.level ?? 1, 100),
};

/** A complete card with all its parts. Used for example data. */
export const wholeCard = (name: string, look: CardLook, place: NodeProps = {}): NodeDraft =>
  node(
    name,
    { ...place, size: [202, 294] },
    [],
    [
      cardPieces.spare(look),
      ...cardPieces.ground(look),
      cardPieces.icon(look),
      cardPieces.pips(look),
      cardPieces.season(look),
      cardPieces.fresh(look),
      cardPieces.countGround(look),
      cardPieces.name(look),
      cardPieces.index(look),
      cardPieces.count(look),
      cardPieces.bubble(look),
      cardPieces.energy(look),
    ],
  );
export const hiddenCard = (name: string, look: CardLook, place: NodeProps = {}): NodeDraft =>
  node(name, { ...place, size: [202, 294] }, [], [cardBackPieces.back(look), cardBackPieces.pips(look)]);

// Content of a card group, such as its cover and the number of cards that the player has.

export interface GroupLook {
  readonly name?: string;
  readonly season?: boolean;
  readonly owned?: number;
  readonly total?: number;
  readonly energy?: string;
  readonly state?: 'open' | 'full' | 'done' | 'locked';
  readonly isNew?: boolean;
  readonly cover?: AssetRef;
  /** Text that says what unlocks the group, such as the room "3-2". */
  readonly place?: string;
  readonly contest?: boolean;
  readonly commission?: boolean;
}
const stateOf = ({ state = 'open' }: GroupLook) => state;

export const groupPieces = {
  content: (look: GroupLook = {}): readonly NodeDraft[] => {
    const state = stateOf(look);
    const bar = progressBar('progress_bar', {
      width: 108,
      height: 28,
      progress: (look.owned ?? 0) / (look.total ?? 9),
      at: [-40, -119],
    });
    return [
      picture('ground', 'card', { size: [214, 304] }),
      content('card_light', 'card_bg_2', { scale: [1.06, 1.035], active: state === 'full' }),
      node('click_btn', { size: [214, 304] }, [press()]),
      node(bar.data.name, { ...bar.data, active: state === 'open' }, bar.parts, bar.children),
      icon('icon_tili', 34, { at: [32, -118], active: state === 'open' }, 'res_1'),
      node(
        'reward_btn',
        { at: [0, -121], size: [178, 54], touch: [178, 88], active: state === 'full' },
        [sprite('btn-green-s', { size: [178, 54] }), press()],
        [icon('energy', 38, { at: [-34, 5] }, 'res_1')],
      ),
      content('done', 'group_done', { at: [0, -118], scale: 0.62, active: state === 'done' }),
      // The lock is below the cover, because covers are drawn in a higher layer and would hide it.
      node('lock', { at: LOCK_POSITION, size: [52, 52], active: state === 'locked' }, [
        sprite('lock', { size: [52, 52] }),
      ]),
      node('unclok_sp', { at: LOCK_POSITION, active: false }, [
        part(Skeleton, { data: asset('spine', 'remote/-card/cardmain/spine/unclok_sp') }),
      ]),
    ];
  },
  icon: (look: GroupLook = {}) => emptyPicture('icon', COVER_PLACE, look.cover),
  /** A picture that is visible until the cover is loaded. */
  placeholder: () => picture('icon', 'want', COVER_PLACE),
  top: (look: GroupLook = {}): readonly NodeDraft[] => [
    content('tag_match', 'tag_season', { at: [-82, 124], active: look.season ?? false }),
    sign('tag_activity', look.commission ? 'activity_tag_12' : 'activity_tag_11', {
      at: [-76, 128],
      active: Boolean(look.commission || look.contest),
    }),
    content('new_tag', 'tag_new', { at: [78, 138], active: look.isNew ?? false }),
  ],
  name: (look: GroupLook = {}) =>
    translated('name', look.name ?? '卡组', { ...type.name, size: 25, at: [0, -77], width: 190 }),
  claim: (look: GroupLook = {}) =>
    text('btn_reward_count', look.energy ?? '60', {
      ...type.number,
      size: 30,
      on: 'green',
      at: [20, -113],
      active: stateOf(look) === 'full',
    }),
  progress: (look: GroupLook = {}) =>
    text('progress_text', `${look.owned ?? 0}/${look.total ?? 9}`, {
      ...type.number,
      size: 21,
      on: 'gold',
      at: [-40, -118],
      active: stateOf(look) === 'open',
    }),
  reward: (look: GroupLook = {}) =>
    text('progress_reward_count', look.energy ?? '60', {
      ...type.number,
      size: 22,
      at: [72, -119],
      active: stateOf(look) === 'open',
    }),
  shade: (look: GroupLook = {}) =>
    content('content', 'group_veil', { at: COVER_PLACE.at, active: stateOf(look) === 'locked' }),
  unlock: (look: GroupLook = {}) =>
    inline('text_content', 4, { at: [24, -117], active: stateOf(look) === 'locked' }, [
      text('area_text', look.place ?? '3-2', { ...type.name, size: 22, color: color.ink7 }),
      text('suffix_text', '解锁', { ...type.name, size: 22, color: color.ink5, active: !look.commission }),
    ]),
};
