// Orders that pay with card boxes: cards of the order bar with a mark of their own. A season card wears beads, which go
// out while its time runs.
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, Draft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { orderWidth } from '#tasks/cells/cellSize';
import taskBottom from '../../../../gameassets/-views/task-3/prefabs/task_bottom';
import { roundButton } from '../../../../kit/buttons';
import { cardBox } from '../../../../kit/cardScreens';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';
import { icon, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const SIZE = [orderWidth(2), 96] as const;

/** The order card of the bar with more on it; all its nodes can be looked up. */
function orderWith(name: string, more: readonly Draft[]): Draft {
  const copy = (draft: Draft): Draft => new Draft({ ...draft.data }, draft.parts, draft.children.map(copy));
  const { data, parts, children } = taskBottom;
  const all = [...children.map(copy), ...more];
  return new Draft(
    { ...data, name },
    parts.map((each) => (each.type === NodeHolder ? part(NodeHolder, { nodes: named(all) }) : each)),
    all,
  );
}

/** What the order pays in the first place. */
const top = (name: string, box: (typeof cardBox)['main']): Draft => {
  const shown = [node('box', { at: [SIDE - 30, 44], size: [62, 62], angle: 8 }, [part(Sprite, { spriteFrame: box })])];
  return node(name, { size: SIZE }, [lookUp(shown)], shown);
};
const SIDE = SIZE[0] / 2;

const mask = [
  node(
    'mask',
    { size: SIZE },
    [],
    [
      picture('veil', 'chip', { size: SIZE }),
      icon('lock', 46, { at: [-44, 2] }, 'lock'),
      text('label', '厨王', { ...type.name, size: 20, color: color.white, at: [20, 18] }),
      text('level', '10', { ...type.number, size: 32, on: 'gold', at: [20, -12] }),
    ],
  ),
];
const ring = [
  node('progress_spine', {}, [
    part(Skeleton, { data: asset('spine', 'remote/-card/task/spine/progress_spine') }),
    part(Opacity),
  ]),
  node('ctrol_node'),
  picture('spine_node', 'glint', { scale: 1.1, active: false }),
];
const countdown = [chip('time', '09:59', { width: 92, height: 32, labelName: 'countdown' })];

export default {
  main_card_task_bottom: orderWith('main_card_task_bottom', [
    roundButton('btn_refresh', 'onward', { side: 52, at: [26 - SIDE, 44], active: false }),
  ]),
  match_card_task_bottom: orderWith('match_card_task_bottom', []),
  main_card_task_top: top('main_card_task_top', cardBox.main),
  main_card_task_mask: node('main_card_task_mask', { size: SIZE }, [lookUp(mask)], mask),
  match_card_task_spine: node('match_card_task_spine', { size: SIZE }, [lookUp(ring)], ring),
  match_card_task_countdown: node('match_card_task_countdown', { size: [92, 32] }, [lookUp(countdown)], countdown),
};
