// The page with the rooms of a chapter, and the row in which the player selects another chapter.
import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { backdrop } from '../../../kit/backdrop';
import { press, roundButton } from '../../../kit/buttons';
import { chip } from '../../../kit/marks';
import { icon, picture, sprite } from '../../../kit/picture';
import { screen } from '../../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;
const FOOT_PLACE = { size: [1600, 206] } as const;
const template = (name: string) => asset('prefab', `remote/-views/roomroadmap/${name}`);

/** `rooms` and `chapters` are example data. In the game, code adds them. */
export function chapterMap(rooms: readonly NodeDraft[] = [], chapters: readonly NodeDraft[] = []): NodeDraft {
  const areas = node(
    'area_layout',
    { size: [750, 1334], at: [-375, 0], anchor: [0, 0.5] },
    [part(Widget, { top: 0, bottom: 0 })],
    rooms,
  );
  const back = roundButton('close_btn', 'sign-back', { at: [54, -64] });
  const invitation = node(
    'invitation_btn',
    { at: [686, -64], size: [88, 88], active: false },
    [sprite('medal-pink', { size: [88, 88] }), press()],
    [icon('letter', 60, { at: [0, 4] }, 'mail'), chip('label', '邀请函', { words: true, width: 108, at: [0, -52] })],
  );
  const row = node(
    'item_layout',
    { at: [-375, -78 + 88], anchor: [0, 0.5], size: [750, 220] },
    [
      part(Layout, {
        type: LayoutType.Horizontal,
        resizeMode: ResizeMode.Container,
        spacingX: 10,
        padding: { left: 280, right: 280 },
      }),
    ],
    chapters,
  );
  return screen(
    'chapter_map_view',
    {
      options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Content },
      assets: { prefabs: ['room_road_map_view', 'chapter_item'].map(template) },
    },
    [
      backdrop('meadow', ...picture('', 'white', FULL_SCREEN, { tint: 0xa3dc92 }).parts),
      node('touch_node', { size: [1600, 1334] }, [part(TouchEventHandler), part(Widget, { top: 0, bottom: 0 })]),
      node(
        'safe_area',
        { size: [750, 1334] },
        [part(SafeArea)],
        [
          areas,
          node('ways', { size: [750, 0], anchor: [0, 1] }, [part(Widget, { top: 108, left: 0 })], [back, invitation]),
          node(
            'bottom_bg',
            FOOT_PLACE,
            [sprite('tabbar', FOOT_PLACE), part(Widget, { horizontalCenter: 0, bottom: 0 })],
            [
              // Fills the area of the device's navigation bar.
              picture(
                'foot',
                'white',
                { size: [FOOT_PLACE.size[0], 160], at: [0, -FOOT_PLACE.size[1] / 2 - 80] },
                { tint: color.milk1 },
              ),
              row,
            ],
          ),
        ],
      ),
    ],
  );
}

export default chapterMap();
