import { RedDotType } from '#common/redDots/RedDotType';
import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from '../../../../../kit/bars';
import { button, roundButton } from '../../../../../kit/buttons';
import { rows } from '../../../../../kit/lists';
import { dotFor } from '../../../../../kit/marks';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { skyArt as art, skyFigure } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 970;
const at = within(630, HEIGHT);

const bright = { color: color.white, on: 'blue' } as const;

/** The night sky above the list of tasks, with the progress to the next wish. */
const sky = art.picture('wish_progress_node', 'night', { at: at(315, 222), size: [560, 260] }, [
  skyFigure('pilot', 'common/spine/balloon', 'idle', { at: [-196, -92], scale: 0.92 }, 'Me'),
  art.picture('meteor', 'meteor', { at: [240, 92], scale: 0.66 }),
  text('wish_words', '集齐流星碎片，许一个愿', { ...type.name, ...bright, size: 26, at: [36, 82], width: 300 }),
  progressBar('wish_bar', { width: 340, at: [70, 34], label: '10/30', labelName: 'wish_progress' }),
  node(
    'wish_reward_node',
    { at: [8, -54], size: [260, 92] },
    [],
    [0, 1, 2].map((i) =>
      node(
        `wish_thing_${i}`,
        { at: [(i - 1) * 88, 0], size: [84, 88] },
        [],
        [
          picture(`wish_cell_${i}`, 'want', { size: [82, 86] }),
          icon(`wish_icon_${i}`, 60, { at: [0, 8] }),
          art.picture(`wish_card_${i}`, 'card', { at: [0, 8], scale: 0.62, active: false }),
          text(`wish_count_${i}`, 'x40', { ...type.amount, size: 24, at: [10, -26] }),
        ],
      ),
    ),
  ),
  button('wish', '许愿', { size: 'M', width: 122, at: [206, -54] }),
]);

export default dialog('sky_task_view', { title: '飞行手账', height: HEIGHT, options: { destroyWhenClose: true } }, [
  sky,
  rows('tasks', 'remote/-activity/-sky/task/prefab/sky_task_item', {
    size: [540, 552],
    at: at(315, 652),
    gap: 8,
    endSpace: 12,
  }),
  roundButton('gift_btn', 'gift', { color: 'gold', side: 84, at: at(56, 52), active: false }),
  dotFor([RedDotType.SkyTaskMeteor], 'gift_dot', { at: at(90, 20) }),
]);
