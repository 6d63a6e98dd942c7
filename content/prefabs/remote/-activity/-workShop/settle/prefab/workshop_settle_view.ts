import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button } from '../../../../../kit/buttons';
import { confetti } from '../../../../../kit/clips';
import { card, hollow } from '../../../../../kit/panels';
import { picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { timedPlace } from '../../../../../kit/timedOrders';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 900;
const at = within(702, HEIGHT);
const art = artOf('remote/-activity/-workShop/settle/texture');

const earned = (index: number, x: number): NodeDraft =>
  node(
    `reward_item_${index}`,
    { at: [x, 0] },
    [],
    [
      picture(`guang_${index}`, 'glow', { size: [150, 150], at: [-34, 0] }, { tint: color.gold3 }),
      node(`earned_icon_${index}`, { size: [78, 78], at: [-34, 0] }, [
        part(Sprite, { spriteFrame: art.frame('icon_star'), atlas: art.atlas }),
      ]),
      text(`earned_count_${index}`, '34', { ...type.number, size: 44, at: [18, 0], align: 'left' }),
    ],
  );

/** The result of a round of timed orders. */
export default dialog(
  'workshop_settle_view',
  {
    title: '收工啦',
    height: HEIGHT,
    width: 702,
    closes: false,
    options: { destroyWhenClose: true, hideWhenClickMask: false },
    assets: { prefabs: [asset('prefab', 'remote/-activity/-workShop/settle/prefab/progress_node')] },
  },
  [
    node(
      'container_0',
      { at: at(351, 232) },
      [],
      [
        ...timedPlace(),
        card('board', { at: [140, 2], size: [262, 176] }, [
          text('words', '完成订单', { ...type.heading, at: [0, 54] }),
          text('task_complete_count', '12', {
            ...type.number,
            size: 104,
            color: color.gold9,
            at: [0, -20],
            width: 240,
          }),
        ]),
        confetti('cheer', { at: [-150, 20] }),
      ],
    ),
    hollow('container_3', { at: at(351, 456), size: [606, 116] }, [earned(0, -130), earned(1, 150)]),
    node(
      'container_4',
      { at: at(341, 644) },
      [],
      [progressBar('progress_bg', { width: 560, height: 30, at: [0, -20] }), node('marks', { at: [0, -20] })],
    ),
    node(
      'container_5',
      { at: at(351, HEIGHT - 102) },
      [],
      [
        button('share_btn', '晒一晒', { color: 'blue', size: 'L', width: 236, at: [-160, 0] }),
        node(
          'share_reward_container',
          { at: [-62, 56] },
          [],
          [
            picture('share_bg', 'chip', { size: [104, 40] }),
            node('share_reward_icon', { at: [-28, 0], size: [44, 44] }, [part(Sprite)]),
            text('share_reward_count', '×3', { ...type.amount, size: 24, at: [20, 0] }),
          ],
        ),
        button('ensure_btn', '收下', { size: 'L', width: 280, at: [130, 0] }),
      ],
    ),
  ],
);
