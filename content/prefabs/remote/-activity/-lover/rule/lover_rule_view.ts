import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const art = artOf('remote/-activity/-lover/common/texture');

export default rulePage('lover_rule_view', {
  title: '河边约会',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒爱心' },
  time: 'clock',
  steps: [
    { shows: [frame('head/fox'), 'next', frame('heart')], words: '完成订单，就有爱心' },
    { shows: [frame('heart'), 'next', art.frame('pavilion')], words: '用爱心，布置河边小亭' },
    { shows: [frame('heart'), 'next', frame('book')], words: '每颗爱心，手册加一分' },
    { shows: [frame('book'), 'next', frame('gift')], words: '升一级，领一份礼物' },
    { shows: [art.frame('ticket'), 'next', frame('gift')], words: '礼物里的奖券能抽奖' },
    { shows: [frame('heart'), 'next', frame('res_0')], words: '剩下的爱心换成星星' },
  ],
});
