import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-scratch/main/textures/card');
const coin = frame('res_22');

export default rulePage('scratch_pass_card_rule_view', {
  title: '刮刮手册',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  steps: [
    { shows: [coin, 'next', frame('res_0')], words: '收一枚银币，得一分' },
    { shows: [frame('res_0'), 'next', frame('gift')], words: '每升一级，一份礼物' },
    { shows: [frame('gift')], words: '第一级礼物，现在就能领' },
    { shows: [art.frame('ticket'), 'next', frame('gift'), frame('gift')], words: '有刮刮金卡，礼物更多' },
    { shows: [frame('clock'), 'next', art.frame('ticket')], words: '晚点买金卡，礼物一样多' },
    { shows: [frame('clock')], words: '结束以前，记得领完' },
  ],
});
