import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { button, priceButton } from '../../../../kit/buttons';
import { hollow } from '../../../../kit/panels';
import { inline, picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const art = artOf('remote/-activity/fortunateCat/texture');
const HEIGHT = 990;
const at = within(630, HEIGHT);
const MAIN = { size: 'L', width: 360, at: at(315, HEIGHT - 92) } as const;

/** The lucky cat offers itself: what it brings, and for how long. */
export default dialog(
  'fortunate_cat_view',
  {
    title: '招财猫来了',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    assets: { atlas: [art.atlas], prefabs: [asset('prefab', 'remote/-activity/fortunateCat/prefab/zcm_reward')] },
  },
  [
    hollow('stage', { at: at(315, 200), size: [534, 220] }, [
      picture('shine', 'glow', { size: [520, 260] }),
      art.picture('left', 'zcm1', { at: [-136, -18] }),
      art.picture('middle', 'zcm3', { at: [0, 0], scale: 1.5 }),
      art.picture('right', 'zcm2', { at: [136, -18] }),
    ]),
    text('words', '招财猫坐在订单上，\n每完成一单，多拿一份礼物！', {
      ...type.body,
      size: 28,
      at: at(315, 330),
      width: 520,
      wraps: true,
    }),
    node('reward_root', { at: at(315, 596) }, [
      part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: 2 }),
    ]),
    inline('stay', 6, { at: at(315, 802) }, [
      text('told', '陪你', type.name),
      text('timetips', '10', { ...type.number, size: 34 }),
      text('told', '分钟', type.name),
    ]),
    text('welcome', '它现在就来陪你，快去完成订单吧！', { ...type.name, at: at(315, 860), width: 520, active: false }),
    button('free_btn', '免费请它来', MAIN),
    priceButton('buy_btn', '¥6', { ...MAIN, labelName: 'buy_price', active: false }),
    priceButton('delay_btn', '¥6', { ...MAIN, labelName: 'delay_price', active: false }),
  ],
);
