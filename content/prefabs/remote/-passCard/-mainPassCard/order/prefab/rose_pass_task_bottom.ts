import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { orderWidth } from '#tasks/cells/cellSize';
import { button, roundButton } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { picture, sprite } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { viewParts } from '../../../../../kit/view';

const WIDTH = orderWidth(2);
const HEIGHT = 96;
const ATLAS = 'gameassets/-views/task-3/textures/task_texture';
const prefab = (name: string) => asset('prefab', `gameassets/-views/task-3/prefabs/${name}`);
const taskFrame = (name: string) => asset('spriteFrame', atlasFrame(ATLAS, name));
/** Returns a component that keeps the distance to the left or right edge when the order cell becomes wider. */
const stays = (side: 'left' | 'right', far: number) => part(Widget, { [side]: far, mode: AlignMode.Always });

const sparks = [
  [-96, 46, 1],
  [-46, 74, 0.7],
  [24, 70, 0.9],
  [92, 50, 1.1],
  [104, -24, 0.8],
  [-106, -18, 0.9],
].map(([x = 0, y = 0, scale = 1]) => picture('spark', 'spark', { at: [x, y], scale }, { tint: color.gold3 }));

const light = { size: [WIDTH + 100, HEIGHT + 120] } as const;
const points = node('reward_icon', { size: [44, 44] }, [
  part(Sprite, { spriteFrame: taskFrame('icon_stone_1'), atlas: asset('spriteAtlas', ATLAS) }),
]);
const amount = text('rose_pass_task_text', '×3', { ...type.number, size: 24, color: color.white });
const children = [
  node('prompt', { ...light, active: false }, [sprite('glow', light, { tint: 0xffd9e4 }), part(Opacity)]),
  // This order shows a badge instead of a customer.
  node(
    'badge_place',
    { at: [42 - WIDTH / 2, 68], size: [80, 80] },
    [stays('left', 2)],
    [
      picture('badge_light', 'glow', { size: [130, 130] }, { tint: 0xffe1a0 }),
      node('badge', { scale: 0.96 }, [
        part(Skeleton, {
          data: asset('spine', 'remote/-passCard/-mainPassCard/entrance/spine/flower'),
          defaultAnimation: 'idle',
        }),
      ]),
    ],
  ),
  node(
    'bottom_bg',
    { size: [WIDTH, HEIGHT] },
    [],
    [
      node('normal_bg', { size: [WIDTH, HEIGHT] }, [
        part(Sprite, { spriteFrame: taskFrame('normal_bg'), atlas: asset('spriteAtlas', ATLAS) }),
        part(Widget, { left: 0, right: 0, mode: AlignMode.Always }),
      ]),
    ],
  ),
  node('task_top', { at: [0, 7], size: [WIDTH, 64] }),
  node(
    'rose_pass_task_top',
    { at: [WIDTH / 2 - 47, 61], size: [84, 36] },
    [...picture('', 'chip', { size: [84, 36] }).parts, stays('right', 5)],
    [
      node('rose_pass_task_item', { at: [-26, 1] }, [lookUp([points])], [points]),
      node('rose_pass_task_text', { at: [18, 0] }, [lookUp([amount])], [amount]),
    ],
  ),
  node(
    'refresh_place',
    { at: [WIDTH / 2 - 14, -34], size: [52, 60] },
    [stays('right', -12)],
    [roundButton('refresh_btn', 'icon_video', { side: 52 })],
  ),
  node(
    'task_complete_btn',
    { at: [0, -60], active: false },
    [],
    [button('task_complete', '完成', { size: 'S', width: WIDTH - 24, labelName: 'task_complete_text' })],
  ),
  node('anim', { active: false }, [], sparks),
  node('cat_place', { at: [0, 118] }),
];

/** The cell of an order that gives flower badges. */
export default node(
  'rose_pass_task_bottom',
  { size: [WIDTH, HEIGHT] },
  viewParts(children, { assets: { prefabs: [prefab('task_item_bg'), prefab('task_reward_icon')] } }),
  children,
);
