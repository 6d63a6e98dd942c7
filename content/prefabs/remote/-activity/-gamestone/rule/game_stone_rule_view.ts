import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const stones = artOf('remote/-activity/-gamestone/main/textures/stones');
const art = artOf('remote/-activity/-gamestone/main/textures/texture');

export default rulePage('game_stone_rule_view', {
  title: '宝石矿洞',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  steps: [
    { shows: [frame('res_1'), 'next', art.frame('pickaxe')], words: '花掉体力，攒出镐子' },
    { shows: [art.frame('pickaxe'), 'next', stones.frame('ice')], words: '一把镐敲开一块冰' },
    { shows: [stones.frame('ruby'), 'next', art.frame('crown')], words: '整颗露出来就归你' },
    { shows: [art.frame('crown'), 'next', art.frame('chest')], words: '镶满王冠开宝箱' },
  ],
});
