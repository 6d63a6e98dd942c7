import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press, priceButton } from '../../../../../kit/buttons';
import { tag } from '../../../../../kit/marks';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { skyArt as art } from '../../../../../kit/sky';
import { actor } from '../../../../../kit/stage';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 660;
const at = within(630, HEIGHT);

const star = (i: number): NodeDraft =>
  node(
    `star_${i}`,
    { at: at(315 + (i - 1) * 176, 282), size: [164, 200], touch: [170, 210] },
    [press()],
    [
      picture(`light_${i}`, 'glow', { size: [190, 190] }, { tint: color.gold3, additive: true }),
      art.picture(`closed_${i}`, 'star', {}),
      node(
        `open_${i}`,
        { active: false },
        [],
        [
          picture(`cell_${i}`, 'want', { size: [150, 168] }),
          art.picture(`card_${i}`, 'card', { at: [0, 14], active: false }),
          icon(`icon_${i}`, 96, { at: [0, 14] }),
          text(`count_${i}`, 'x40', { ...type.amount, size: 30, at: [0, -52] }),
        ],
      ),
      tag(`tag_${i}`, '已选', { at: [0, 94], width: 96, active: false }),
    ],
  );

/** A character below the stars. */
const dreamer = (name: string, figure: string, x: number): NodeDraft =>
  actor(name, `remote/tasknpcspine-j/${figure}`, { plays: 'NormalIdle1', at: [x, -62] });

/** The window for a wish: the player chooses one of the stars, and can buy all others together. */
export default dialog(
  'sky_wish_view',
  { title: '对流星许愿', height: HEIGHT, closes: false, options: { destroyWhenClose: true, hideWhenClickMask: false } },
  [
    text('prompt', '点一颗星星，它就是你的', { ...type.name, size: 30, at: at(315, 138) }),
    text('pay_prompt', '其他愿望，也可以一起带走', { ...type.name, size: 30, at: at(315, 138), active: false }),
    art.picture('night', 'night', { size: [560, 240], at: at(315, 282) }),
    ...[0, 1, 2].map(star),
    node('dreamers', { at: at(315, HEIGHT - 110) }, [], [dreamer('cat', 'NPC5', -92), dreamer('fox', 'NPC2', 92)]),
    node(
      'btn_container',
      { at: at(315, HEIGHT - 150), active: false },
      [],
      [
        button('cancel_btn', '带走这份', { size: 'L', width: 240, color: 'blue', at: [-138, 0] }),
        priceButton('buy_btn', '全都要 ￥1', { size: 'L', width: 260, at: [132, 0], labelName: 'price' }),
      ],
    ),
  ],
);
