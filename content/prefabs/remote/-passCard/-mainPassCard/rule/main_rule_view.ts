import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const pass = artOf('remote/-passCard/trail/textures/pass');
const badge = frame('res_15');

export default rulePage('main_rule_view', {
  title: '花园茶会',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去接单' },
  time: 'clock',
  steps: [
    { shows: [frame('bell'), 'next', badge], words: '完成订单，得花徽章' },
    { shows: [badge, '+', badge, 'next', '×3'], words: '两枚合成，当三枚用' },
    { shows: [badge, 'next', pass.frame('bloom')], words: '攒够了，花就开一朵' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '每开一朵，一份礼物' },
    { shows: [pass.frame('ticket-silver'), pass.frame('ticket-gold')], words: '有银卡金卡，礼物更多' },
    { shows: [frame('clock')], words: '结束以前，记得领完' },
  ],
});
