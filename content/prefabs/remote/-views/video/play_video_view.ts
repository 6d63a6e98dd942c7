// An animated character and a countdown, which replace a rewarded video on hosts without an ad network.
import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { closeButton } from '../../../kit/buttons';
import { inSafeArea } from '../../../kit/cardScreens';
import { hollow } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const FULL_SCREEN_SIZE = [1100, 1700] as const;
const at = within(750, 1334);

export default screen('play_video_view', {}, [
  node(
    'curtain',
    { size: FULL_SCREEN_SIZE },
    [part(BlockInput)],
    [
      picture('dark', 'white', { size: FULL_SCREEN_SIZE }, { tint: color.ink9 }),
      picture('light', 'glow', { size: [1100, 1100], at: [0, 60] }, { tint: color.gold3 }),
    ],
  ),
  hollow('stage', { at: at(375, 620), size: [640, 560] }, [
    picture('shine', 'glow', { at: [0, 20], size: [560, 480] }, { tint: color.gold3 }),
    node('actor', { at: [0, -176], scale: 1.5 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC6'), defaultAnimation: 'NormalIdle1' }),
    ]),
    picture('clock', 'disc', { at: [0, -280], size: [124, 124] }, { tint: color.coral5 }, [
      picture('face', 'disc', { size: [104, 104] }, { tint: color.milk0 }),
      text('seconds', '5', { ...type.number, size: 64, at: [0, 2] }),
    ]),
  ]),
  text('title', '模拟视频', { ...type.heading, size: 40, color: color.white, at: at(375, 1024) }),
  text('hint', '看完倒计时就有奖励，提前离开就没有', {
    ...type.body,
    size: 28,
    color: color.white,
    at: at(375, 1082),
    width: 640,
  }),
  inSafeArea([node('corner', { size: [90, 90] }, [part(Widget, { right: 24, top: 24 })], [closeButton()])]),
]);
