// Small parts side by side, to compare how they look: an order that gives flower badges, the cell of a pass, and the
// progress of two daily tasks.
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { neededItem } from '../kit/board';
import { find } from '../kit/find';
import { taskProgress } from '../kit/floating';
import { picture } from '../kit/picture';
import usual from '../remote/-passCard/-mainPassCard/entrance/prefab/main_entrance';
import badge from '../remote/-passCard/-mainPassCard/order/prefab/rose_pass_task_bottom';

const wanted = find(badge, 'task_top');
(wanted.children as NodeDraft[]).push(
  neededItem('want_1', true, { at: [-37, 0] }),
  neededItem('want_2', false, { at: [37, 0] }),
);
const at = (made: NodeDraft, x: number): NodeDraft => node('place', { at: [x, 0] }, [], [made]);

export default node(
  'orders',
  { size: [750, 300] },
  [part(Widget, { horizontalCenter: 0, verticalCenter: 0 })],
  [
    picture('wood', 'counter', { size: [1500, 60], at: [0, -70] }, { tiled: true }),
    at(badge, -240),
    at(usual, -40),
    at(taskProgress('moved', { detail: 2, value: '82/105' }), 130),
    at(taskProgress('finished', { detail: 3, done: true }), 270),
  ],
);
