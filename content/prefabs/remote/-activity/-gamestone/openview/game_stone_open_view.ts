import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../kit/art';
import { eventWindow } from '../../../../kit/event';
import { text, type } from '../../../../kit/text';

const stones = artOf('remote/-activity/-gamestone/main/textures/stones');
const art = artOf('remote/-activity/-gamestone/main/textures/texture');

const told = (name: string, words: string, x: number): NodeDraft =>
  node(
    `${name}_told`,
    { at: [x, 0] },
    [],
    [
      text(name, '12', { ...type.number, size: 64, color: color.gold9, at: [0, 26] }),
      text('words', words, { ...type.body, at: [0, -34] }),
    ],
  );

export default eventWindow('game_stone_open_view', {
  title: '宝石矿洞',
  stage: [
    art.picture('bear', 'bear', { at: [-186, -22], scale: 0.84 }),
    art.picture('koala', 'koala', { at: [186, -22], scale: 0.84 }),
    art.picture('crown', 'crown', { at: [0, 46], scale: 0.62 }),
    stones.picture('ruby', 'ruby', { at: [0, -62], scale: 0.62 }),
    stones.picture('topaz', 'topaz', { at: [-66, -66], scale: 0.4, angle: 14 }),
    stones.picture('emerald', 'emerald', { at: [60, -68], scale: 0.56, angle: -16 }),
  ],
  words: '花掉体力就能攒镐子。\n敲开冰块，把宝石镶回王冠！',
  go: '去合成',
  result: [told('stone_value', '颗宝石找到了家', -136), told('level_value', '顶王冠镶满了', 136)],
});
