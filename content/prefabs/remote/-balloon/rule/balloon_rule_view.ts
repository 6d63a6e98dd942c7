import { artOf } from '../../../kit/art';
import { boardFrame } from '../../../kit/cells';
import { frame } from '../../../kit/picture';
import { rulePage } from '../../../kit/rules';

const bread = artOf('remote/-merge/init/icon_merge_items').frame('bread/item_bread_1f950');
const pass = artOf('remote/-passCard/trail/textures/pass');
const balloon = boardFrame('balloon');

export default rulePage('balloon_rule_view', {
  title: '气球派对',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [bread, '+', bread, 'next', balloon], words: '合成时，会系上气球' },
    { shows: [balloon, 'next', frame('bell')], words: '交单或合成，收走气球' },
    { shows: [balloon, 'next', pass.frame('bloom')], words: '气球越多，飞得越高' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '每升一层，一份礼物' },
    { shows: [boardFrame('balloon_limit'), 'next', '×2'], words: '抓住调皮的，算双倍' },
    { shows: [balloon, balloon, balloon, balloon], words: '狂欢时，样样都有气球' },
  ],
});
