// A task in the notebook of the balloon race: its text, progress and reward. The button appears when the task is done,
// the check mark when the player has claimed the reward.
import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from '../../../../../kit/bars';
import { button } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { icon, picture } from '../../../../../kit/picture';
import { skyArt as art } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';

const SIZE = [534, 116] as const;

const parts = [
  picture('ground', 'card', { size: SIZE }),
  picture('ready', 'card-ready', { size: SIZE, active: false }),
  node(
    'normal',
    { size: SIZE },
    [part(Opacity)],
    [
      art.picture('balloon', 'balloon', { at: [-212, 2], scale: 0.76 }),
      text('name', '飞完 3 场比赛', { ...type.name, size: 26, align: 'left', at: [-162, 24], width: 250 }),
      progressBar('bar', { width: 220, height: 30, at: [-52, -20], label: '1/3', labelName: 'progress' }),
      node(
        'pays',
        { at: [200, 2] },
        [],
        [icon('reward', 72, { at: [0, 6] }), text('count', 'x10', { ...type.amount, size: 26, at: [16, -28] })],
      ),
    ],
  ),
  button('take', '领取', { size: 'S', width: 116, at: [196, 0], active: false }),
  picture('paid', 'check', { at: [196, 2], scale: 1.5, active: false }),
  node(
    'lock',
    { active: false },
    [],
    [
      picture('lock_icon', 'lock', { at: [-212, 2], size: [56, 56] }),
      text('lock_words', '完成一条，翻开下一条', {
        ...type.body,
        size: 26,
        color: color.ink5,
        align: 'left',
        at: [-162, 2],
        width: 380,
      }),
    ],
  ),
];

export default node('sky_task_item', { size: SIZE }, [lookUp(parts)], parts);
