// A card group with its missing cards, three in a row. One container has the pictures of all cards, another one their
// names, and so on, so that similar parts are drawn together.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { press } from '../../../../../kit/buttons';
import { cardArt, prefabsOf } from '../../../../../kit/cardScreens';
import { CARD_CONTENT, type CardLook, cardPieces, template } from '../../../../../kit/cards';
import { lookUp } from '../../../../../kit/cells';
import { line } from '../../../../../kit/panels';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-card/divination/cardselect/prefab';
/** Size of a card's cell. `FIRST_POSITION` is the upper left corner of the first cell. */
const CELL_SIZE = [206, 294] as const;
const FIRST_POSITION = [-310, -42] as const;
const CARD_SCALE = 0.93;

const small = (children: readonly NodeDraft[]) => [node('face', { scale: CARD_SCALE }, [], children)];
const layer = (name: string, children: readonly NodeDraft[], atlases?: readonly string[]) =>
  template(name, CELL_SIZE, small(children), atlases);
const choice = (chosen: boolean): readonly NodeDraft[] => [
  node('btn', { size: [202, 294] }, [press()]),
  node(
    'selectComp',
    { active: chosen },
    [],
    [cardArt.picture('ring', 'chosen'), cardArt.picture('tick', 'tick', { at: [78, 122] })],
  ),
];

const title = (name: string): NodeDraft =>
  node(
    'title',
    { size: [620, 42], anchor: [0.5, 1] },
    [],
    [
      line('title_line', 620, { at: [0, -22] }),
      picture('title_ground', 'pill', { size: [300, 46], at: [0, -22] }),
      text('groupName', name, { ...type.name, size: 27, at: [0, -21], width: 264 }),
    ],
  );

const KINDS = ['content', 'icon', 'name', 'index', 'top', 'select'] as const;
const container = (name: string): NodeDraft =>
  node(name, { anchor: [0, 1], at: FIRST_POSITION, size: [CELL_SIZE[0] * 3, CELL_SIZE[1]] }, [
    part(Layout, { type: LayoutType.Grid, resizeMode: ResizeMode.Container, columns: 3 }),
  ]);

/** Example data: a group with its cards. */
export const shownArea = (
  name: string,
  group: string,
  cards: readonly (CardLook & { readonly chosen?: boolean })[],
  place: NodeProps,
): NodeDraft =>
  node(
    name,
    place,
    [],
    [
      title(group),
      ...cards.map((look, i) =>
        node(
          `card_${i + 1}`,
          {
            at: [
              FIRST_POSITION[0] + CELL_SIZE[0] * ((i % 3) + 0.5),
              FIRST_POSITION[1] - CELL_SIZE[1] * (Math.floor(i / 3) + 0.5),
            ],
            scale: CARD_SCALE,
          },
          [],
          [
            ...cardPieces.ground(look),
            cardPieces.icon(look),
            cardPieces.name(look),
            cardPieces.index(look, CARD_SCALE),
            cardPieces.season(look),
            cardPieces.pips(look),
            ...choice(look.chosen ?? false),
          ],
        ),
      ),
    ],
  );

const parts = [title('卡组'), ...KINDS.map((kind) => container(`${kind}_container`))];

export default {
  card_area_view: node(
    'card_area_view',
    { size: [620, 336], anchor: [0.5, 1] },
    [
      lookUp(parts),
      part(AssetHolder, {
        prefabs: prefabsOf(
          FOLDER,
          KINDS.map((kind) => `card_${kind}`),
        ),
      }),
    ],
    parts,
  ),
  card_content: layer('card_content', cardPieces.ground(), [CARD_CONTENT]),
  card_icon: layer('card_icon', [cardPieces.icon()]),
  card_name: layer('card_name', [cardPieces.name()]),
  card_index: layer('card_index', [cardPieces.index({}, CARD_SCALE)]),
  card_top: layer('card_top', [cardPieces.season({}, 'match_tag'), cardPieces.pips()], [CARD_CONTENT]),
  card_select: layer('card_select', choice(false)),
};
