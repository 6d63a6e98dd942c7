import { RedDotType } from '#common/redDots/RedDotType';
import { DrawGroup } from '#engine/components/DrawGroup';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { press } from '../../../kit/buttons';
import { countDot, dotFor, onCorner, speech } from '../../../kit/marks';
import { picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { viewParts } from '../../../kit/view';

/** Height of the order bar, including the customers above the cards. */
const HEIGHT = 240;
/** Distance from the lower edge of the bar up to the middle of the cards. */
const CARDS_Y = 92;
const CELL_SIDE = 96;

/** A button beside the orders, as high as their cards. */
const sideCell = (name: string, children: readonly NodeDraft[]) =>
  node(
    name,
    { at: [CELL_SIDE / 2 + 12, CARDS_Y], size: [CELL_SIDE, CELL_SIDE], active: false },
    [...picture(name, 'card', { size: [CELL_SIDE, CELL_SIDE] }).parts, press(), ...viewParts(children)],
    children,
  );

const build = sideCell('magic_view', [
  node('icon_build', { at: [0, 12], size: [68, 68] }, [
    sprite('home', { size: [68, 68] }, { changes: true }),
    part(JumpAnimation, { isPlaying: false }),
  ]),
  text('build_word', '布置', { ...type.name, size: 24, at: [0, -28] }),
  dotFor([RedDotType.CanUnlockRoomObject], 'red_dot_magic', onCorner(CELL_SIDE, CELL_SIDE)),
]);
const waiting = sideCell('unclaimed_item_btn', [
  node('item_icon', { at: [0, 4], size: [76, 76] }, [part(Sprite), part(JumpAnimation)]),
  node('red_dot_container', onCorner(CELL_SIDE, CELL_SIDE), [], [countDot('count_dot', '1', {}, 'count')]),
  node('text_container'),
]);
/** A speech bubble that is visible if there are no orders. */
const nothing = speech('task_no_tasks', '建造更多家具以获得更多任务。', {
  width: 430,
  at: [0, CARDS_Y],
  active: false,
});

const content = node(
  'content',
  { anchor: [0, 0], at: [-375, 0], size: [750, HEIGHT] },
  [part(DrawGroup)],
  [build, waiting, nothing],
);
const stretched = part(Widget, { left: 0, right: 0, mode: AlignMode.Always });
const view = node('view', { anchor: [0.5, 0], size: [750, HEIGHT] }, [stretched], [content]);
const strip = node(
  'scrollview',
  { anchor: [0.5, 0], size: [750, HEIGHT] },
  [part(ScrollView, { content, horizontal: true, vertical: false }), stretched],
  [view],
);
const children = [strip];

/** The order bar above the board. */
export default node(
  'task_view',
  { anchor: [0.5, 0], size: [750, HEIGHT] },
  [
    ...viewParts(children, {
      assets: { prefabs: [asset('prefab', 'gameassets/-views/task-3/prefabs/task_bottom')] },
    }),
    stretched,
  ],
  children,
);
