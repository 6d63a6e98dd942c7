// The four special cards of the store, as they look before the purchase.
import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, priceButton } from '../../../../kit/buttons';
import { benefit, cardPage, oldPriceLine, onCard } from '../../../../kit/cardPage';
import { tabs } from '../../../../kit/choices';
import { chip, tag } from '../../../../kit/marks';
import { inline } from '../../../../kit/picture';
import { rewardCell } from '../../../../kit/rewards';
import { sheetPicture } from '../../../../kit/store';
import { text, type } from '../../../../kit/text';

const MAIN_BUTTON = { size: 'L', width: 380, at: onCard(315, 860) } as const;
const buy = (price: string): NodeDraft => priceButton('buy_btn', price, { ...MAIN_BUTTON, labelName: 'price' });
const owned = (words: string): NodeDraft => button('wait_btn', words, { ...MAIN_BUTTON, color: 'grey', active: false });

const trial = cardPage(
  'store_buy_all_view',
  { title: '体验卡', ground: 'stage_coral', picture: 'card_try', hasLight: true },
  [
    benefit('icon_vip', '一天里仓库多四格', 0),
    benefit('icon_video', '一天里奖励不用看视频', 1),
    benefit('calendar', '只能体验一次，一天后自动结束', 2),
    oldPriceLine('￥6', 774, false),
    buy('￥3'),
    owned('已体验'),
  ],
);

const adFree = cardPage(
  'store_buy_ad_view',
  { title: '免看视频卡', ground: 'stage_blue', picture: 'card_ad', hasLight: true },
  [
    benefit('icon_video', '视频奖励直接拿走', 0),
    benefit('gift', '小礼盒、补签都算', 1),
    benefit('calendar', '买一次，一直有效', 2),
    oldPriceLine('￥45', 774, false),
    buy('￥30'),
    owned('已拥有'),
  ],
);

const present = (name: string, y: number, children: readonly NodeDraft[], active: boolean): NodeDraft =>
  node(name, { at: onCard(315, y), size: [534, 260], active }, [], children);
const daily = (name: string, shown: 'res_1' | 'res_2', amount: string): NodeDraft =>
  rewardCell(name, { icon: shown, amount, size: [150, 150] });

const vip = cardPage(
  'store_buy_card_view',
  { title: '贵宾卡', ground: 'stage_plum', picture: 'cushion', lower: true },
  [
    tabs('select', ['一周', '一个月', '一年'], { width: 182, selected: 1, at: onCard(315, 118) }),
    text('renewal_label', '再当三十天贵宾吧', { ...type.name, size: 32, at: onCard(315, 128), active: false }),
    sheetPicture('reward_img', 'remote/-views/store/textures/goods', 'hot_salehot_pic1', {
      size: [188, 188],
      at: onCard(315, 268),
    }),
    present(
      'reward_present',
      570,
      [
        text('daily_label', '三十天里，每天都能领', { ...type.name, size: 30, at: [0, 104] }),
        inline('daily', 24, { at: [0, 4] }, [daily('diamonds', 'res_2', '×8'), daily('energy', 'res_1', '×30')]),
        text('more_label', '仓库还多四个贵宾格', { ...type.body, size: 28, at: [0, -102] }),
      ],
      true,
    ),
    present(
      'reward_show',
      570,
      [
        text('today_label', '今天的这一份', { ...type.name, size: 30, at: [0, 104] }),
        inline('today', 24, { at: [0, 4] }, [daily('diamonds', 'res_2', '×8'), daily('energy', 'res_1', '×30')]),
        priceButton('more_btn', '￥30', {
          size: 'S',
          color: 'blue',
          labelName: 'more_price',
          width: 160,
          at: [132, -104],
        }),
        text('renew_label', '再续一张', { ...type.body, size: 28, at: [-60, -102] }),
      ],
      false,
    ),
    oldPriceLine('￥51', 754),
    buy('￥30'),
    button('receive_btn', '领取', { ...MAIN_BUTTON, active: false }),
    button('none_btn', '明天再来', { ...MAIN_BUTTON, color: 'grey', active: false }),
  ],
);

const weekly = cardPage('weekly_pass_view', { title: '体力周卡', ground: 'stage_gold', picture: 'card_week' }, [
  node('title', { at: onCard(315, 444) }),
  benefit('res_1', '每分钟恢复 1 点体力', 0),
  benefit('energies', '体力上限升到 120', 1),
  benefit('icon_video', '看视频多得 5 点体力', 2),
  text('not_buy_tittle', '七天里，体力回得快一倍', { ...type.body, size: 28, at: onCard(315, 772), width: 534 }),
  inline('has_buy_tittle', 12, { at: onCard(315, 772), active: false }, [
    text('left_label', '还能用', { ...type.body, size: 28 }),
    chip('left', '3d', { width: 170, height: 46, icon: 'clock', labelName: 'time_number' }),
  ]),
  text('overdue_content', '周卡到期了，体力又慢下来啦', {
    ...type.body,
    size: 28,
    color: color.coral7,
    at: onCard(315, 772),
    width: 534,
    active: false,
  }),
  tag('renew_tag', '续费', { width: 104, at: onCard(104, 134), active: false }),
  buy('￥12'),
]);

export default {
  store_buy_all_view: trial,
  store_buy_card_view: vip,
  store_buy_ad_view: adFree,
  weekly_pass_view: weekly,
};
