import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const art = artOf('remote/-activity/-midautumn/activity/textures/texture');
const pass = artOf('remote/-passCard/trail/textures/pass');

export default rulePage('new_year_pass_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('energies'), 'next', art.frame('smallicon_1')], words: '在大棋盘合成，得蜡烛' },
    { shows: [art.frame('smallicon_1'), 'next', pass.frame('bloom')], words: '每支蜡烛，手册涨一点' },
    {
      shows: [art.frame('smallicon_1'), art.frame('smallicon_1'), 'next', art.frame('smallicon_2')],
      words: '在小棋盘，点亮新的灯',
    },
    { shows: [art.frame('flame'), 'next', frame('gift')], words: '爆竹一响，掉满礼物' },
    { shows: [art.frame('smallicon_10'), 'next', frame('gift')], words: '点亮满月，领走大奖' },
    { shows: [frame('calendar'), 'next', frame('gift')], words: '结束后，礼物都归你' },
  ],
});
