import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const items = artOf('remote/-merge/init/icon_merge_items');
const pass = artOf('remote/-passCard/trail/textures/pass');
const cog = artOf('remote/-activity/-workShop/settle/texture').frame('res_icon');
const basket = items.frame('make/item_make_1f9fa');
const bread = items.frame('bread/item_bread_1f950');

export default rulePage('work_shop_rule_view', {
  title: '手作工坊',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去工坊' },
  time: 'clock',
  steps: [
    { shows: [frame('bell'), 'next', frame('clock')], words: '铃响开工，十五分钟' },
    { shows: [basket, 'next', bread, bread], words: '发光的篮子不用休息' },
    { shows: [bread, 'next', bread, 'next', bread], words: '订单一张接一张' },
    { shows: [bread, 'next', cog], words: '每交一单，得到齿轮' },
    { shows: [frame('clock'), 'next', frame('gift')], words: '收工时，单越多礼越多' },
    { shows: [cog, 'next', pass.frame('bloom')], words: '齿轮升级工坊手册' },
  ],
});
