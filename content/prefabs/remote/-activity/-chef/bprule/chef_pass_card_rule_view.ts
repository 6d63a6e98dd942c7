import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const art = artOf('remote/-activity/-chef/textures/chef');
const items = artOf('remote/-merge/chef/icon_merge_items');
const pass = artOf('remote/-passCard/trail/textures/pass');
const dish = items.frame('dish/item_dish_1f354');

export default rulePage('chef_pass_card_rule_view', {
  title: '小厨神',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去后厨' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', frame('res_28')], words: '花体力，得火力' },
    { shows: [frame('res_28'), 'next', items.frame('cold/item_cold_1f345')], words: '火力变出食材' },
    { shows: [items.frame('cold/item_cold_1f345'), art.frame('icon2001'), 'next', dish], words: '两样食材做一道菜' },
    { shows: [dish, 'next', art.frame('icon_hat')], words: '每交一单，得到厨师帽' },
    { shows: [frame('bell'), 'next', frame('clock')], words: '铃响以后，限时加单' },
    { shows: [art.frame('icon_hat'), 'next', pass.frame('bloom')], words: '厨师帽升级厨神手册' },
  ],
});
