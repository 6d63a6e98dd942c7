import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-bingo/main/textures/texture');
const ticket = asset('spriteFrame', atlasFrame('remote/-merge/other/icon_merge_items', 'event/item_event_1f3ab'));

export default rulePage('bingo_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', ticket], words: '花掉体力，掉出宾果券' },
    { shows: [ticket, 'next', art.frame('coin')], words: '点开它，换成宾果币' },
    { shows: [art.frame('coin'), 'next', art.frame('card')], words: '八枚币，刮一张卡' },
    { shows: [art.frame('card'), 'next', art.frame('icon_2_1')], words: '每张卡藏着一个图案' },
    { shows: [art.frame('icon_4_1'), art.frame('icon_4_1'), art.frame('icon_4_1')], words: '同样的图案排成一行' },
    { shows: [art.frame('icon_1_1'), 'next', frame('gift')], words: '排满一行，领走礼物' },
    { shows: [frame('calendar'), 'next', art.frame('icon_3_1')], words: '下次开张，重新收集' },
  ],
});
