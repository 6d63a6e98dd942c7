import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { DrawGroup } from '#engine/components/DrawGroup';
import { Opacity } from '#engine/components/Opacity';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { boardSprite } from '../../../../../kit/cells';
import { sprite } from '../../../../../kit/picture';
import { viewParts } from '../../../../../kit/view';

/** Size of a board with 7 x 9 cells. Code adapts the height to the number of rows. */
const SIZE = [701, 893] as const;
const GAME_BOARD = 'gameassets/-views/board-2/game_board';

const fills = (): ComponentDraft => part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always });
const layer = (name: string, parts: readonly ComponentDraft[] = [], children: readonly NodeDraft[] = []) =>
  node(name, { anchor: [0, 0], size: SIZE }, [...parts, fills()], children);
const prefabs = (folder: string, ...names: string[]) =>
  names.map((name) => asset('prefab', `${GAME_BOARD}/${folder}/game_board_${name}`));

/** Darkens the board around the cells where a dragged prop, such as scissors, can be used or merged. */
const propMask = node(
  'mask',
  { anchor: [0, 0], size: SIZE, active: false },
  [part(StencilMask, { inverted: true })],
  [
    node('dim', { anchor: [0, 0], size: SIZE }, [
      sprite('white', { size: SIZE }, { tint: color.dim }),
      part(Opacity, { opacity: 110 }),
    ]),
  ],
);

const animation = layer(
  'animation',
  [
    part(AssetHolder, {
      prefabs: prefabs(
        'animations',
        'mt_anim',
        'box_anim',
        'mt_cbox_anim',
        'merge_prompt_anim',
        'merge_succ_anim',
        'born_anim',
        'speed_up_anim',
        'selected_anim',
        'extra_botn_anim',
        'normalcbox_anim',
        'rarecbox_anim',
        'prompt_anim',
      ),
    }),
  ],
  [propMask],
);

const children = [
  layer('bg', [boardSprite('tray', { size: SIZE })]),
  layer('status'),
  layer('animation_bg'),
  // Items change often. They have their own DrawGroup, so that the renderer does not prepare the whole screen again
  // after each change. Moving items have another DrawGroup.
  layer(
    'things',
    [part(DrawGroup)],
    [
      layer('item'),
      layer('cover'),
      layer('selected'),
      layer('prompt'),
      layer('activity_icon'),
      layer('machine'),
      layer('touch', [part(TouchEventHandler)]),
    ],
  ),
  layer('flying', [part(DrawGroup)], [animation, layer('bubble')]),
];

/** A merge board. Its layers have the same size, and their origin is the lower left corner. */
export default node(
  'game_board',
  { anchor: [0, 0], size: SIZE },
  [
    ...viewParts(children, {
      assets: { prefabs: prefabs('prefabs', 'grid', 'status', 'item', 'cover', 'prompt', 'bubble') },
    }),
  ],
  children,
);
