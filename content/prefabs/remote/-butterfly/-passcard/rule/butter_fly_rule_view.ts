import { artOf } from '../../../../kit/art';
import { boardFrame } from '../../../../kit/cells';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const bread = artOf('remote/-merge/init/icon_merge_items').frame('bread/item_bread_1f950');
const pass = artOf('remote/-passCard/trail/textures/pass');
const butterfly = boardFrame('butterfly/whole');

export default rulePage('butter_fly_rule_view', {
  title: '蝴蝶花园',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [bread, '+', bread, 'next', butterfly], words: '合成时，会飞来蝴蝶' },
    { shows: [butterfly, 'next', frame('bell')], words: '交单或合成，带它回家' },
    { shows: [butterfly, 'next', pass.frame('bloom')], words: '蝴蝶来了，花就会开' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '每开一朵，一份礼物' },
    { shows: [boardFrame('butterfly/colour'), 'next', '×2'], words: '彩蝶算双倍，快带走' },
    { shows: [butterfly, butterfly, butterfly, butterfly], words: '漫天飞舞时，样样都有' },
  ],
});
