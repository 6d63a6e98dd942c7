// The list of spare cards that the player can give for a wish, four in a row. Each part of a card, such as its picture
// or its name, has its own prefab.
import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { press, roundButton } from '../../../../../kit/buttons';
import { cardArt } from '../../../../../kit/cardScreens';
import { CARD_CONTENT, type CardLook, cardPieces, rowOf, template } from '../../../../../kit/cards';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const tent = artOf('remote/-card/divination/main/wish_tent');
/** Size of a cell after its layer has been scaled. */
export const MAT_CELL_SIZE = [175, 200] as const;
const LAYER_SCALE = 0.65;
const TOP_LAYER_SCALE = 0.8;
const sized = (scale: number) => [MAT_CELL_SIZE[0] / scale, MAT_CELL_SIZE[1] / scale] as const;
const layer = (name: string, children: readonly NodeDraft[], atlases?: readonly string[]) =>
  template(name, sized(LAYER_SCALE), children, atlases);

const chosen = (count = 0): readonly NodeDraft[] => [
  node('btn', { size: sized(TOP_LAYER_SCALE) }, [press()]),
  node(
    'matSelectComp',
    { active: count > 0 },
    [],
    [
      node('selectSp', {}, [], [cardArt.picture('ring', 'chosen', { scale: LAYER_SCALE / TOP_LAYER_SCALE })]),
      picture('num_ground', 'chip', { size: [84, 50], at: [0, 10] }),
      text('selected_num', `×${count}`, { ...type.number, size: 36, color: color.white, at: [0, 10] }),
    ],
  ),
];

/** A spare card in example data, with all its layers. */
export const spareCard = (name: string, look: CardLook, count: number, at: readonly [number, number]): NodeDraft =>
  node(
    name,
    { at, size: MAT_CELL_SIZE },
    [],
    [
      node(
        'face',
        { scale: LAYER_SCALE },
        [],
        [
          cardPieces.spare(look),
          ...cardPieces.ground(look),
          cardPieces.icon(look),
          cardPieces.name(look, LAYER_SCALE),
          cardPieces.index(look, LAYER_SCALE),
          cardPieces.season(look, 'match_tag'),
          cardPieces.countGround(look),
          cardPieces.pips(look),
          cardPieces.count(look, LAYER_SCALE),
        ],
      ),
      node('choice', { scale: TOP_LAYER_SCALE }, [], chosen(count)),
    ],
  );

export const SLOT_SIZE = [164, 224] as const;
const SLOT_SCALE = 0.76;
/** A slot for a spare card on the table. */
export const slot = (name: string, look?: CardLook): NodeDraft => {
  const children = [
    node('null_tag', { size: SLOT_SIZE, active: !look }, [
      ...tent.picture('', 'mat', { size: SLOT_SIZE }).parts,
      press(),
    ]),
    node(
      'face',
      { scale: SLOT_SCALE, active: Boolean(look) },
      [],
      [
        ...cardPieces.ground(look),
        cardPieces.icon(look),
        cardPieces.name(look, SLOT_SCALE),
        cardPieces.index(look, SLOT_SCALE),
      ],
    ),
    roundButton('cancel_btn', 'sign-minus', { color: 'red', side: 48, at: [66, 92], active: Boolean(look) }),
  ];
  return template(name, SLOT_SIZE, children, [CARD_CONTENT]);
};

export default {
  card_list_cell: rowOf('card_list_cell', MAT_CELL_SIZE[1]),
  card_content: layer(
    'card_content',
    [cardPieces.spare(), ...cardPieces.ground(), node('market_button', { active: false })],
    [CARD_CONTENT],
  ),
  card_icon: layer('card_icon', [cardPieces.icon()]),
  card_name: layer('card_name', [cardPieces.name({}, LAYER_SCALE)]),
  card_index: layer('card_index', [cardPieces.index({}, LAYER_SCALE)]),
  card_top02: layer('card_top02', [cardPieces.season(), cardPieces.countGround(), cardPieces.pips()], [CARD_CONTENT]),
  card_count: layer('card_count', [cardPieces.count({}, LAYER_SCALE)]),
  card_select: template('card_select', sized(TOP_LAYER_SCALE), chosen()),
  card_mat_container: slot('card_mat_container'),
};
