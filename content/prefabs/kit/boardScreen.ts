import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { sprite } from './picture';
import { screen } from './view';

const MAX_WIDTH = 1536;
const board = 'gameassets/-views/board-2';
const keepToEdge = (y: 'top' | 'bottom', distance: number) => part(Widget, { [y]: distance, mode: AlignMode.Always });

/** The kiosk above the board: a roof behind the status bar, an awning, and the counter below the orders. */
const kiosk = node(
  'shop',
  { anchor: [0.5, 0], size: [MAX_WIDTH, 340], at: [0, 326] },
  [sprite('white', { size: [MAX_WIDTH, 340] }, { tint: color.milk2 })],
  [
    node('wallpaper', { size: [MAX_WIDTH, 340] }, [
      sprite('gingham-white', { size: [MAX_WIDTH, 340] }, { tiled: true }),
      part(Opacity, { opacity: 150 }),
      part(Widget, { top: 0, bottom: 0, mode: AlignMode.Always }),
    ]),
    node('counter', { size: [MAX_WIDTH, 50] }, [
      sprite('counter', { size: [MAX_WIDTH, 50] }, { tiled: true }),
      keepToEdge('bottom', -6),
    ]),
    node('awning', { size: [MAX_WIDTH, 56] }, [
      sprite('awning', { size: [MAX_WIDTH, 56] }, { tiled: true }),
      keepToEdge('top', 73),
    ]),
    node('roof', { size: [MAX_WIDTH, 77] }, [
      sprite('roof', { size: [MAX_WIDTH, 77] }, { tiled: true }),
      keepToEdge('top', 0),
    ]),
  ],
);

/**
 * The page of a merge board: the background and the kiosk. The board, the orders and the bar below are loaded as
 * `prefabs`.
 */
export const boardScreen = (name: string): NodeDraft =>
  screen(
    name,
    {
      options: { showMask: false, viewLayer: ViewLayer.Root, viewAnimation: ViewAnimation.Default },
      assets: {
        prefabs: [
          asset('prefab', 'gameassets/-views/task-3/task_view'),
          asset('prefab', `${board}/board_bottom_view`),
          asset('prefab', `${board}/game_board/prefabs/game_board`),
        ],
      },
    },
    [
      node('bg', { size: [MAX_WIDTH, 2304] }, [
        sprite('gingham', { size: [MAX_WIDTH, 2304] }, { tiled: true }),
        part(BlockInput),
      ]),
      kiosk,
    ],
  );
