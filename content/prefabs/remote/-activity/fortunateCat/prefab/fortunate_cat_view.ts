import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { button, priceButton } from '../../../../kit/buttons';
import { inline } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const art = artOf('remote/-activity/fortunateCat/texture');
const shop = artOf('remote/-activity/fortunateCat/shop');
const HEIGHT = 1020;
const at = within(630, HEIGHT);
const MAIN_BUTTON = { size: 'L', width: 360, at: at(315, HEIGHT - 92) } as const;

/** The window that offers the lucky cat: its rewards and its duration. */
export default dialog(
  'fortunate_cat_view',
  {
    title: '招财猫来了',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    assets: { atlas: [art.atlas], prefabs: [asset('prefab', 'remote/-activity/fortunateCat/prefab/zcm_reward')] },
  },
  [
    shop.picture('stage', 'shop', { at: at(315, 214) }, [
      node('cat', { at: [0, -96], scale: 0.94 }, [
        part(Skeleton, {
          data: asset('spine', 'remote/-activity/fortunateCat/spine/lucky_cat'),
          defaultAnimation: 'idle',
        }),
      ]),
    ]),
    text('words', '招财猫坐在订单上，\n每完成一单，多拿一份礼物！', {
      ...type.body,
      size: 28,
      at: at(315, 360),
      width: 520,
      wraps: true,
    }),
    node('reward_root', { at: at(315, 626) }, [
      part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: 2 }),
    ]),
    inline('stay', 6, { at: at(315, 836) }, [
      text('told', '陪你', type.name),
      text('timetips', '10', { ...type.number, size: 34 }),
      text('told', '分钟', type.name),
    ]),
    text('welcome', '它现在就来陪你，快去完成订单吧！', { ...type.name, at: at(315, 892), width: 520, active: false }),
    button('free_btn', '免费请它来', MAIN_BUTTON),
    priceButton('buy_btn', '￥6', { ...MAIN_BUTTON, labelName: 'buy_price', active: false }),
    priceButton('delay_btn', '￥6', { ...MAIN_BUTTON, labelName: 'delay_price', active: false }),
  ],
);
