import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const pass = artOf('remote/-passCard/trail/textures/pass');
const art = artOf('remote/-activity/-bingo/main/textures/texture');
const ticket = asset('spriteFrame', atlasFrame('remote/-merge/other/icon_merge_items', 'event/item_event_1f3ab'));

export default rulePage('bingo_pass_rule_view', {
  title: '手册说明',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', ticket], words: '花掉体力，掉出宾果券' },
    { shows: [ticket, 'next', art.frame('coin')], words: '券换的币，手册也加分' },
    { shows: [art.frame('coin'), 'next', pass.frame('bloom')], words: '分数够了，升一级' },
    { shows: [pass.frame('bloom'), 'next', frame('gift')], words: '升一级，领一份礼物' },
    { shows: [frame('icon_vip'), 'next', frame('gift'), frame('gift')], words: '银卡金卡，礼物更多' },
    { shows: [frame('res_2'), 'next', pass.frame('bloom')], words: '钻石也能换下一级' },
    { shows: [pass.frame('bloom'), 'next', pass.frame('bloom')], words: '升满之后还能再领' },
  ],
});
