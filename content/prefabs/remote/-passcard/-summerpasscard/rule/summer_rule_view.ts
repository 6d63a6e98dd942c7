import { artOf } from '../../../../kit/art';
import { adaptToCup, EXAMPLE_CUP_NAME, firstCupPoint } from '../../../../kit/cups';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const pass = artOf('remote/-passCard/trail/textures/pass');

export default adaptToCup(
  rulePage('summer_rule_view', {
    title: EXAMPLE_CUP_NAME,
    mask: 'all_mask',
    go: { name: 'go_btn', label: '去合成' },
    time: 'clock',
    steps: [
      { shows: [frame('bell'), 'next', firstCupPoint], words: '杯赛的订单，会给分' },
      { shows: [firstCupPoint, 'next', pass.frame('bloom')], words: '分数够了，就升一级' },
      { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '每升一级，一份礼物' },
      { shows: [pass.frame('ticket-silver'), pass.frame('ticket-gold')], words: '两张卡，各多一份' },
      { shows: [frame('clock'), 'next', pass.frame('bloom')], words: '时间到了，等级还在' },
      { shows: [frame('trophy')], words: '最后一单，换来奖杯' },
    ],
  }),
);
