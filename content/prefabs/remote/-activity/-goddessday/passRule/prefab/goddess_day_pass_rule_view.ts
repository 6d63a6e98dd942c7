import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

export default rulePage('goddess_day_pass_rule_view', {
  title: '贝壳手册',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒贝壳' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', frame('res_40')], words: '棋盘上攒到一枚贝壳' },
    { shows: [frame('res_40'), 'next', frame('book')], words: '手册就前进一分' },
    { shows: [frame('gift'), 'next', frame('res_40')], words: '转来的贝壳不算分' },
    { shows: [frame('book'), 'next', frame('gift')], words: '升一级，领一份礼物' },
    { shows: [frame('ticket'), 'next', frame('gift'), frame('gift')], words: '银卡金卡，礼物更多' },
    { shows: [frame('res_2'), 'next', frame('book')], words: '钻石也能升一级' },
    { shows: [frame('calendar'), 'next', frame('book')], words: '下次开张，重新开始' },
  ],
});
