import { node } from '#engine/prefab/builder';
import { press, priceButton, touch } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, inline, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { rewardCell } from '../../../../../kit/rewards';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';
import { signArt, whipArt } from '../../../../../kit/zodiac';

const HEIGHT = 800;
const at = within(630, HEIGHT);

/** A reward of the pack, beside the zodiac sign that the player chooses. */
const goods = (i: number, x: number) => {
  const cell = rewardCell(`cell${i}`, {
    icon: i === 1 ? 'res_2' : 'res_1',
    amount: 'x10',
    at: [x, 0],
    size: [150, 170],
  });
  for (const child of cell.children) {
    if (child.data.name === 'icon') Object.assign(child.data, { name: `reward${i}` });
    if (child.data.name === 'amount') Object.assign(child.data, { name: `num${i}` });
  }
  return cell;
};

export default dialog(
  'dragon_lucky_gift_view',
  { title: '祥龙福袋', height: HEIGHT, options: { destroyWhenClose: true, hideWhenClickMask: false } },
  [
    hollow('stage', { at: at(315, 220), size: [534, 260] }, [
      picture('shine', 'glow', { size: [520, 300] }),
      whipArt.picture('lantern1', 'lantern', { at: [-200, 20], scale: 0.8 }),
      whipArt.picture('lantern2', 'lantern', { at: [200, 20], scale: 0.8 }),
      signArt.picture('dragon', 'z2110005', { at: [0, 4], scale: 1.5 }),
    ]),
    clock('clock', '已结束', { at: at(315, 362) }),
    node(
      'goods',
      { at: at(315, 490) },
      [],
      [
        node(
          'pick',
          { at: [-174, 0], ...touch, size: [150, 170] },
          [],
          [
            picture('ground', 'reward-gold', { size: [150, 170] }),
            node('reward_btn', { size: [150, 170] }, [press()], [icon('reward', 104, { at: [0, 20] }, 'zodiac_free')]),
            text('pick_told', '任你选', { ...type.least, at: [0, -62] }),
          ],
        ),
        goods(1, 0),
        goods(2, 174),
      ],
    ),
    text('tip', '点一点左边，选你喜欢的生肖', { ...type.body, at: at(315, 610) }),
    inline('free_reward_layer', 0, {}, []),
    node('free_box', { at: at(315, 400) }),
    priceButton('buy_btn', '￥18', { size: 'L', width: 360, labelName: 'num', at: at(315, HEIGHT - 92) }),
  ],
);
