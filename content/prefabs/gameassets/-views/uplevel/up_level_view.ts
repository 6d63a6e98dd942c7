// The page for a new level. It shows a character, the level and the rewards.
import { BlockInput } from '#engine/components/BlockInput';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { button } from '../../../kit/buttons';
import { panel, ribbon } from '../../../kit/panels';
import { picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const at = within(750, 1334);
const SPINES = 'gameassets/-views/uplevel/spine';
const FULL_SCREEN = { size: [2400, 3200] } as const;
const PANEL_SIZE = [630, 432] as const;
const inPanel = within(...PANEL_SIZE);

const figure = (name: string, path: string, place: NodeProps, children: readonly NodeDraft[] = []): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', path) }), part(Opacity)], children);

const rewards = node('layout1', { at: inPanel(315, 172), size: [540, 160] }, [
  part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 24 }),
]);

export default screen(
  'up_level_view',
  {
    options: {
      viewLayer: ViewLayer.Top,
      viewAnimation: ViewAnimation.Default,
      maskOpacity: 0,
      hideWhenClickMask: false,
      destroyWhenClose: true,
    },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/uplevel/rewardItem')] },
  },
  [
    node('mask', FULL_SCREEN, [sprite('white', FULL_SCREEN, { tint: color.dim }), part(Opacity), part(BlockInput)]),
    node(
      'allShow',
      { size: [750, 1334] },
      [part(Opacity)],
      [
        figure('starlight', `${SPINES}/starlight`, { at: at(375, 497) }),
        figure('theGirl', 'gameassets/tasknpcspine-4/NPC1', { at: at(375, 627), scale: 1.3 }),
        node(
          'content_node',
          { at: at(375, 1074), size: PANEL_SIZE },
          [part(Opacity, { together: true })],
          [
            panel('panel', { size: PANEL_SIZE }),
            rewards,
            button('get_btn', '收下', { size: 'L', width: 360, at: inPanel(315, 328) }),
          ],
        ),
        figure('digitFX', `${SPINES}/digitFX`, { at: at(375, 727) }),
        node(
          'level_place',
          { at: at(375, 762) },
          [],
          [
            // The number of the new level, on a blue background.
            node(
              'level_text',
              { at: [0, 35] },
              [],
              [
                picture('coin', 'round-blue', { size: [132, 132] }),
                text('level', '7', { ...type.number, size: 76, on: 'blue' }),
              ],
            ),
          ],
        ),
        ribbon('title', '等级奖励', { at: at(375, 865) }),
        figure('ribbon', `${SPINES}/ribbon`, { at: at(375, 667) }),
      ],
    ),
  ],
);
