import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const pass = artOf('remote/-passCard/trail/textures/pass');

export default rulePage('mid_atum_pass_card_rule_view', {
  title: '手册说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('res_36'), 'next', pass.frame('bloom')], words: '点数够了，升一级' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '升一级，领一份礼物' },
    { shows: [frame('calendar'), 'next', frame('gift')], words: '结束前记得领完' },
  ],
});
