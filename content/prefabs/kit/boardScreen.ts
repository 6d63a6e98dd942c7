import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { sprite } from './picture';
import { screen } from './view';

const WIDE = 1536;
const board = 'gameassets/-views/board-2';
const edge = (y: 'top' | 'bottom', distance: number) => part(Widget, { [y]: distance, mode: AlignMode.Always });

/** The kiosk above the board: a roof behind the status bar, an awning, and the counter below the orders. */
const shop = node(
  'shop',
  { anchor: [0.5, 0], size: [WIDE, 340], at: [0, 326] },
  [sprite('white', { size: [WIDE, 340] }, { tint: color.milk2 })],
  [
    node('wallpaper', { size: [WIDE, 340] }, [
      sprite('gingham-white', { size: [WIDE, 340] }, { tiled: true }),
      part(Opacity, { opacity: 150 }),
      part(Widget, { top: 0, bottom: 0, mode: AlignMode.Always }),
    ]),
    node('counter', { size: [WIDE, 50] }, [
      sprite('counter', { size: [WIDE, 50] }, { tiled: true }),
      edge('bottom', -6),
    ]),
    node('awning', { size: [WIDE, 56] }, [sprite('awning', { size: [WIDE, 56] }, { tiled: true }), edge('top', 73)]),
    node('roof', { size: [WIDE, 77] }, [sprite('roof', { size: [WIDE, 77] }, { tiled: true }), edge('top', 0)]),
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
      node('bg', { size: [WIDE, 2304] }, [
        sprite('gingham', { size: [WIDE, 2304] }, { tiled: true }),
        part(BlockInput),
      ]),
      shop,
    ],
  );
