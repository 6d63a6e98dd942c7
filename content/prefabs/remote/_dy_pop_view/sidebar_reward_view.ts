import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button } from '../../kit/buttons';
import { clip, clipPlayer, fade, move } from '../../kit/clips';
import { picture } from '../../kit/picture';
import { presentWindow } from '../../kit/presents';
import { text, type } from '../../kit/text';

/**
 * The text of the window and the label of its button. There are two versions: one for players who can claim the reward,
 * and one for all others.
 */
const side = (name: string, words: string, label: string, active: boolean): NodeDraft =>
  node(
    name,
    { active },
    [],
    [
      text('words', words, { ...type.heading, size: 29, at: [0, 79], width: 530, wraps: true }),
      text('label', label, { ...type.name, size: 40, color: color.white, on: 'green', at: [0, -316] }),
    ],
  );

/** An animation that makes the light pulse while the window is open. */
const shine = clip(
  'limit_reward_prefab',
  2.4,
  [
    move('shine', 'scale', [0, 1, 'sineInOut'], [1.2, 1.16, 'sineInOut'], [2.4, 1]),
    fade('shine', [0, 130, 'sineInOut'], [1.2, 255, 'sineInOut'], [2.4, 130]),
  ],
  true,
);

const light = node(
  'light',
  { at: [138, 185] },
  [clipPlayer([shine])],
  [node('shine', {}, [...picture('', 'glow', { size: [230, 230] }).parts, part(Opacity, { opacity: 130 })])],
);

export default presentWindow('sidebar_reward_view', {
  title: '侧边栏有礼',
  scene: 'sidebar',
  words: '',
  more: [
    light,
    button('reward_btn', '', { size: 'L', width: 360, at: [0, -323] }),
    side('receive', '从侧边栏来的老邻居，\n门口这份礼物是你的。', '领取', true),
    side('complete', '打开首页侧边栏，从那里回小屋，\n就能领到这份礼物。', '去看看', false),
  ],
});
