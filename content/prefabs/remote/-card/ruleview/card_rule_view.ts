import { cardRules } from '../../../kit/cardRules';
import { cardBox } from '../../../kit/cardScreens';
import { frame } from '../../../kit/picture';

export default cardRules(
  'card_rule_view',
  '怎么升级',
  [
    { shows: [frame('bell'), 'next', cardBox.season], words: '完成订单，得赛季卡包' },
    { shows: [cardBox.season, 'next', '+10'], words: '每开一个，手册加十分' },
    { shows: [frame('res_0'), 'next', frame('gift')], words: '每升一级，一份礼物' },
    { shows: [frame('icon_vip'), 'next', '+1', frame('gift')], words: '开通手册，多一份礼物' },
    { shows: [frame('clock')], words: '换季以前，记得领完' },
  ],
  '知道啦',
);
