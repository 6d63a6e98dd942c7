import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { orderWidth } from '#tasks/cells/cellSize';
import { button } from '../../../../kit/buttons';
import { picture, sprite } from '../../../../kit/picture';
import { viewParts } from '../../../../kit/view';

const WIDTH = orderWidth(2);
const HEIGHT = 96;
const ATLAS = 'gameassets/-views/task-3/textures/task_texture';
const prefab = (name: string) => asset('prefab', `gameassets/-views/task-3/prefabs/${name}`);

/** The customer, partly covered by the card. */
const giver = node(
  'task_npc',
  { at: [60 - WIDTH / 2, -4], scale: 0.74 },
  [],
  [node('spine_container', {}, [], [node('npc_spine', {}, [part(Skeleton, { mix: 0.1 })])])],
);

/** The sparks that appear when the order becomes ready. Each row of numbers is x, y and scale. */
const sparks = [
  [-96, 46, 1],
  [-46, 74, 0.7],
  [24, 70, 0.9],
  [92, 50, 1.1],
  [104, -24, 0.8],
  [-106, -18, 0.9],
].map(([x = 0, y = 0, scale = 1]) => picture('spark', 'spark', { at: [x, y], scale }, { tint: color.gold3 }));

const light = { size: [WIDTH + 100, HEIGHT + 120] } as const;
const children = [
  node('prompt', { ...light, active: false }, [sprite('glow', light, { tint: 0xe6ffa8 }), part(Opacity)]),
  giver,
  node('bottom_bg', { size: [WIDTH, HEIGHT] }, [
    part(Sprite, {
      spriteFrame: asset('spriteFrame', atlasFrame(ATLAS, 'normal_bg')),
      atlas: asset('spriteAtlas', ATLAS),
    }),
  ]),
  node('task_top', { at: [0, 7], size: [WIDTH, 64] }),
  picture('task_reward_bg', 'chip', { at: [WIDTH / 2 - 42, 43], anchor: [0.5, 0], size: [74, 36] }),
  node(
    'task_complete_btn',
    { at: [0, -60], active: false },
    [],
    [button('task_complete', '完成', { size: 'S', width: WIDTH - 24, labelName: 'task_complete_text' })],
  ),
  node('anim', { active: false }, [], sparks),
  node('cat_place', { at: [0, 133] }),
];

/** The cell of an order in the order bar. */
export default node(
  'task_bottom',
  { size: [WIDTH, HEIGHT] },
  viewParts(children, { assets: { prefabs: [prefab('task_item_bg'), prefab('task_reward_icon')] } }),
  children,
);
