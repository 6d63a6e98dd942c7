// The window of a flash sale, which offers one pack. The clock shows the time until the sale starts, then until it
// ends.
import { asset, node } from '#engine/prefab/builder';
import { button, priceButton } from '../../kit/buttons';
import { chip } from '../../kit/marks';
import { inline, picture } from '../../kit/picture';
import { within } from '../../kit/place';
import { oldPrice, packPicture, stage } from '../../kit/store';
import { text, type } from '../../kit/text';
import { dialog } from '../../kit/view';

const HEIGHT = 956;
const at = within(630, HEIGHT);
const MAIN_BUTTON = { size: 'L', width: 360, at: at(315, 860) } as const;

export default dialog(
  'seckill_view',
  {
    title: '限时秒杀',
    height: HEIGHT,
    options: { showMask: true },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/reward-2/common_reward_Item')] },
  },
  [
    stage('stage', 'stage_coral', { size: [534, 250], at: at(315, 222) }, [
      picture('shine', 'glow', { size: [470, 260], at: [0, -6] }),
    ]),
    packPicture('pack_img', 'pack_180001', 1.06, { at: at(315, 214) }),
    chip('clock', '00:29:59 后开抢', {
      width: 290,
      height: 46,
      icon: 'clock',
      words: true,
      labelName: 'count_time',
      at: at(315, 366),
    }),
    node('reward_items', { at: at(315, 482) }),
    inline('pic_buy02', 12, { at: at(315, 772) }, [text('worth_label', '单买要', type.body), oldPrice('￥12', {}, 28)]),
    priceButton('buy_btn', '￥6', { ...MAIN_BUTTON, labelName: 'price' }),
    button('no_begin_btn', '还没开始', { ...MAIN_BUTTON, color: 'grey', labelName: 'begin_lable', active: false }),
    button('buied_btn', '已购买', { ...MAIN_BUTTON, color: 'grey', active: false }),
    button('end_btn', '已结束', { ...MAIN_BUTTON, color: 'grey', active: false }),
  ],
);
