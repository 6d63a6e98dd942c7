import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-goldenpig/activity/textures/golden_pig_activity');

export default rulePage('golden_pig_pass_card_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  steps: [
    { shows: [frame('gift'), 'next', art.frame('bean')], words: '完成订单，收到金豆' },
    { shows: [art.frame('bean'), 'next', art.frame('cell_on')], words: '金豆用来抽格子' },
    { shows: [art.frame('card'), 'next', art.frame('pig')], words: '抽到卡片，金猪长大' },
    { shows: [art.frame('hammer'), 'next', frame('res_1'), frame('res_0')], words: '抽到锤子，敲开金猪' },
    { shows: [art.frame('bean'), 'next', art.frame('pass')], words: '金豆还能升级手册' },
    { shows: [art.frame('pass'), 'next', frame('gift')], words: '升一级，领一份礼物' },
  ],
});
