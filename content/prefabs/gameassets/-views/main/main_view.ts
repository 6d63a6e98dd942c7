import { RedDotType } from '#common/redDots/RedDotType';
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { progressBar } from '../../../kit/bars';
import { press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { drawer } from '../../../kit/drawer';
import { mainFrame, mainIcon } from '../../../kit/main';
import { dotFor } from '../../../kit/marks';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const leaves = part(MoveOutOfScreenAnimation);

/** A round button with a picture, and a label at its lower edge. */
const entry = (name: string, label: string, picture: NodeDraft, y: number, edge: object, dot: NodeDraft): NodeDraft =>
  node(
    name,
    { at: [-309, y], size: [92, 104] },
    [sprite('round-gold', { size: [92, 104] }), press(), part(Widget, edge), leaves],
    [picture, text('label', label, { ...type.name, size: 26, on: 'gold', at: [0, -38] }), dot],
  );

const wide = { size: [320, 108] } as const;
/**
 * How much the player has of the currency that pays for furniture. Shown on the corner of the build button, because
 * inside of the button it would look like a price.
 */
const owned = node(
  'owned',
  { at: [108, 54], size: [124, 52] },
  [sprite('pill', { size: [124, 52] })],
  [
    mainIcon('icon', 54, 'home_build', { at: [-44, 2] }),
    icon('hearts', 50, { at: [-44, 2], active: false }, 'heart'),
    mainIcon('cup_star', 54, 'home_cup', { at: [-44, 2], active: false }),
    text('note_label', '0', { ...type.number, live: true, at: [16, 2] }),
  ],
);
const build = node(
  'build_btn',
  wide,
  [sprite('btn-green-l', wide, { changes: true }), press(), part(JumpAnimation)],
  [
    text('build_label', '布置', { ...type.name, size: 44, on: 'green', at: [0, 7] }),
    owned,
    dotFor([RedDotType.CanUnlockCurRoomObject], 'red_dot', { at: [-146, 44] }),
  ],
);

const SIGN_SIZE = [266, 52] as const;
const sign = node(
  'room_sign',
  { at: [0, 556], size: SIGN_SIZE, active: false },
  [sprite('pill', { size: SIGN_SIZE }), part(Widget, { top: 85, horizontalCenter: 0 })],
  [
    text('room_name', '客厅', { ...type.name, size: 24, at: [-70, 2], width: 104 }, [part(i18nLabel)]),
    progressBar('room_bar', { width: 126, height: 32, label: '0/8', labelName: 'room_count', at: [56, 2] }),
  ],
);

/** For the room of an event: the next reward, and the player's progress towards it. */
const steps = [
  progressBar('progressBar', { width: 196, height: 34, label: '1/2', at: [-28, 1] }),
  icon('reward_image', 72, { at: [104, 4] }, 'gift'),
  text('reward_count', 'x50', { ...type.number, size: 22, on: 'amount', at: [104, -24] }),
];
const roomProgress = node(
  'room_progress',
  { at: [0, 556], size: SIGN_SIZE, active: false },
  [sprite('pill', { size: SIGN_SIZE }), part(Widget, { top: 85, horizontalCenter: 0 }), lookUp(steps)],
  steps,
);

export default screen(
  'main_view',
  {
    options: {
      showMask: false,
      hideWhenClickMask: false,
      viewLayer: ViewLayer.Content,
      viewAnimation: ViewAnimation.Default,
    },
    assets: { sprites: [mainFrame('home_build'), mainFrame('home_build01'), mainFrame('home_act')] },
  },
  [
    node('world_mask', { size: [2400, 3200], active: false }, [
      sprite('white', { size: [2400, 3200] }, { tint: color.milk1 }),
    ]),
    node('progress', { size: [750, 1334] }, [part(SafeArea)], [sign, roomProgress]),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        entry(
          'tour_btn',
          '地图',
          mainIcon('icon', 64, 'home_act', { at: [0, 8] }),
          -478,
          { left: 20, bottom: 136 },
          dotFor([RedDotType.ChapterGuide], 'tour_reddot', { at: [36, 42] }),
        ),
        // Invisible, because a tab has replaced this button.
        node('board_btn', { at: [0, -603], size: [92, 104], active: false }, [press(), leaves]),
        node(
          'build_btn_container',
          { at: [0, -456], size: [320, 108] },
          [part(Widget, { horizontalCenter: 0, bottom: 157 }), leaves],
          [build],
        ),
        node(
          'record_btn',
          // Above the large event entrance, which is in the lower right corner.
          { at: [309, -325], size: [92, 104] },
          [sprite('round-blue', { size: [92, 104] }), press(), part(Widget, { right: 20, bottom: 290 }), leaves],
          [
            icon('record_on', 60, { at: [0, 8] }, 'icon_video'),
            node('record_off', { at: [0, 8], size: [64, 64], active: false }, [
              sprite('sign-wait', { size: [64, 64] }),
            ]),
            node(
              'record_reward',
              { at: [0, 62], size: [96, 36] },
              [sprite('chip', { size: [96, 36] })],
              [
                icon('bolt', 36, { at: [-26, 0] }, 'res_1'),
                text('record_reward_count', '50', { ...type.number, size: 22, color: color.white, at: [14, 0] }),
              ],
            ),
          ],
        ),
      ],
    ),
    drawer('drawer_view', { size: [750, 1334] }, [part(SafeArea), leaves]),
  ],
);
