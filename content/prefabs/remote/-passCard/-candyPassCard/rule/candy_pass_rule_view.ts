import { artOf } from '../../../../kit/art';
import { townArt as art } from '../../../../kit/candyTown';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const bread = artOf('remote/-merge/init/icon_merge_items').frame('bread/item_bread_1f950');
const pass = artOf('remote/-passCard/trail/textures/pass');

export default rulePage('candy_pass_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去攒糖果' },
  time: 'clock',
  steps: [
    { shows: [bread, '+', bread, 'next', art.frame('candy')], words: '合成好东西，掉出糖果' },
    { shows: [art.frame('candy'), 'next', pass.frame('bloom')], words: '每颗糖，手册涨一点' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '每升一级，一份礼物' },
    { shows: [art.frame('jar'), 'next', art.frame('car_1')], words: '糖果还在，照样开车' },
    { shows: [frame('lock'), 'next', frame('gift'), frame('gift')], words: '银卡金卡，礼物更多' },
    { shows: [frame('calendar'), 'next', frame('gift')], words: '结束前，记得来领' },
  ],
});
