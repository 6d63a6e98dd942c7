// In place of a video, where there is no advertiser: somebody of the kiosk on a small stage, and a count-down.
import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { closeButton } from '../../../kit/buttons';
import { chip } from '../../../kit/marks';
import { hollow } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const SCREEN = [1100, 1700] as const;
const at = within(750, 1334);

export default screen('play_video_view', {}, [
  node(
    'curtain',
    { size: SCREEN },
    [part(BlockInput)],
    [
      picture('dark', 'white', { size: SCREEN }, { tint: color.ink9 }),
      picture('light', 'glow', { size: [1100, 1100], at: [0, 60] }, { tint: color.gold3 }),
    ],
  ),
  hollow('stage', { at: at(375, 620), size: [640, 560] }, [
    picture('shine', 'glow', { at: [0, 20], size: [560, 480] }, { tint: color.gold3 }),
    node('actor', { at: [0, -176], scale: 1.5 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC6'), defaultAnimation: 'NormalIdle1' }),
    ]),
  ]),
  text('title', '模拟视频', { ...type.heading, size: 40, color: color.white, at: at(375, 964) }),
  text('hint', '看完倒计时就有奖励，提前离开没有', {
    ...type.body,
    size: 28,
    color: color.white,
    at: at(375, 1022),
    width: 640,
  }),
  icon('film', 72, { at: at(268, 1100) }, 'icon_video'),
  chip('left', '5', { width: 130, height: 56, labelName: 'seconds', at: at(386, 1100) }),
  node('corner', { size: [90, 90] }, [part(Widget, { right: 24, top: 110 })], [closeButton()]),
]);
