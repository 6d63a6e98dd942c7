// The window that shows a card sent by a friend.
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { button } from '../../../kit/buttons';
import { cardArt, letters } from '../../../kit/cardScreens';
import type { CardLook } from '../../../kit/cards';
import { icon, inline, picture } from '../../../kit/picture';
import { singleCard } from '../../../kit/singleCard';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const WORDS = '朋友送你的';
const CARD_SCALE = 1.75;

export const getParts = (card: CardLook = {}): readonly NodeDraft[] => [
  node('light', { at: [0, 50], size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]),
  cardArt.picture('halo', 'halo', { at: [0, 50], size: [760, 760] }),
  letters(
    'goods_tittle',
    { at: [0, 440], size: [500, 110] },
    [...WORDS].map((letter, i) =>
      text(`letter_${i + 1}`, letter, { ...type.ribbon, size: 78, on: 'coral', spacing: 0 }),
    ),
  ),
  node('cards', { at: [0, 50] }, [], [singleCard('single_card_view', card, { scale: CARD_SCALE })]),
  node(
    'new_tag',
    { at: [150, 300] },
    [],
    [picture('gift_ground', 'round-gold', { size: [116, 132] }), icon('gift', 78, { at: [0, 7] }, 'gift')],
  ),
  node(
    'add_bg',
    { at: [0, -292], size: [330, 66] },
    [...picture('', 'chip', { size: [330, 66] }).parts, part(Opacity)],
    [
      inline('add', 10, {}, [
        icon('album', 50, {}, 'cards'),
        text('add_label', '放进卡册里啦', { ...type.dim, size: 27 }),
      ]),
    ],
  ),
  button('get_btn', '收下', { size: 'L', width: 360, at: [0, -420] }),
];

export default screen('get_card_view', { options: { hideWhenClickMask: false } }, getParts());
