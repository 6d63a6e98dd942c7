import { type NodeDraft, node } from '#engine/prefab/builder';
import { icon, picture } from '../../../../kit/picture';
import { skyArt as art } from '../../../../kit/sky';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const SIZE = [470, 104] as const;

const item = (i: number): NodeDraft =>
  node(
    `single_item_${i}`,
    { at: [0, 180 - i * 116], size: SIZE },
    [],
    [
      picture(`ground_${i}`, 'card', { size: SIZE }),
      art.picture(`task_icon_${i}`, 'note', { at: [-186, 2], scale: 0.72 }),
      text(`done_${i}`, '完成了！', { ...type.body, size: 22, align: 'left', at: [-132, 24], width: 230 }),
      text(`name_${i}`, '飞完 3 场比赛', { ...type.name, size: 26, align: 'left', at: [-132, -14], width: 250 }),
      icon(`reward_${i}`, 62, { at: [168, 8] }),
      text(`count_${i}`, 'x10', { ...type.amount, size: 24, at: [182, -28] }),
    ],
  );

/** The window that shows newly completed tasks. It closes automatically. */
export default screen(
  'sky_task_complete_pop_view',
  { options: { maskOpacity: 0, hideWhenClickMask: false, destroyWhenClose: true } },
  [node('container', { size: [470, 460] }, [], [0, 1, 2, 3].map(item))],
);
