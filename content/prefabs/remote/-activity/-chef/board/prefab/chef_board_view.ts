import { BlockInput } from '#engine/components/BlockInput';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { artOf } from '../../../../../kit/art';
import { screen } from '../../../../../kit/view';

const MAX_WIDTH = 1536;
const board = 'gameassets/-views/board-2';
const kitchen = artOf('remote/-activity/-chef/board/textures/kitchen');
const strip = (
  name: string,
  frame: 'wall' | 'hood' | 'rail' | 'worktop',
  height: number,
  edge: { top?: number; bottom?: number },
) =>
  node(name, { size: [MAX_WIDTH, height] }, [
    kitchen.sprite(frame, { size: [MAX_WIDTH, height] }, { tiled: true }),
    part(Widget, { ...edge, mode: AlignMode.Always }),
  ]);

/** The kitchen above the board: a hood, a rail with pans, and a worktop. */
const wall = node(
  'shop',
  { anchor: [0.5, 0], size: [MAX_WIDTH, 340], at: [0, 326] },
  [],
  [
    strip('wallpaper', 'wall', 340, { top: 0, bottom: 0 }),
    strip('counter', 'worktop', 50, { bottom: -6 }),
    strip('awning', 'rail', 88, { top: 73 }),
    strip('roof', 'hood', 77, { top: 0 }),
  ],
);

export default screen(
  'chef_board_view',
  {
    options: { showMask: false, viewLayer: ViewLayer.Root, viewAnimation: ViewAnimation.Default },
    assets: {
      prefabs: [
        asset('prefab', 'gameassets/-views/task-3/task_view'),
        asset('prefab', 'remote/-activity/-chef/board/prefab/board_bottom_view'),
        asset('prefab', `${board}/game_board/prefabs/game_board`),
      ],
    },
  },
  [
    node('bg', { size: [MAX_WIDTH, 2304] }, [
      kitchen.sprite('floor', { size: [MAX_WIDTH, 2304] }, { tiled: true }),
      part(BlockInput),
    ]),
    wall,
  ],
);
