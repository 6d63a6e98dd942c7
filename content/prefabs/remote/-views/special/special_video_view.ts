// Four short films. The player's level unlocks them. They are animations, not videos.
import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Watched } from '#engine/components/Watched';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { FitScreen } from '#framework/widgets/FitScreen';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { press } from '../../../kit/buttons';
import { tag } from '../../../kit/marks';
import { hollow } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { grid } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 760;
const TICKET_SIZE = [286, 270] as const;
const films = [
  ['收摊以后', 20],
  ['一起去远方', 30],
  ['那晚的睡莲', 40],
  ['灯全亮了', 60],
] as const;
const spots = grid(2, 2, TICKET_SIZE, 24);

const ticket = (i: number): NodeDraft => {
  const [title, level] = films[i] ?? films[0];
  const poster = asset('spriteFrame', atlasFrame('remote/-views/special/textures/posters', `film${i + 1}`));
  return node(
    `level${i + 1}$Button|Sprite`,
    { at: [spots[i]?.[0] ?? 0, (spots[i]?.[1] ?? 0) - 24], size: [276, 200] },
    [part(Sprite, { spriteFrame: poster }), press()],
    [
      text('title', title, { ...type.name, at: [0, -124], width: 250 }),
      tag('level', `${level} 级`, { color: 'mint', width: 108, at: [-84, 96] }),
      picture('play', 'sign-play', { scale: 1.5 }),
    ],
  );
};
const FULL_SCREEN = { size: [2400, 3200] } as const;

export default dialog(
  'special_video_view',
  { title: '小屋放映室', width: 702, height: HEIGHT, reference: 'SpecialVideoViewRef' },
  [
    hollow('ground', { size: [640, 616], at: [0, -26] }),
    ...films.map((_, i) => ticket(i)),
    node(
      'touch',
      { ...FULL_SCREEN, active: false },
      [part(BlockInput)],
      [picture('dark', 'white', FULL_SCREEN, { tint: color.dim })],
    ),
    node('vp$VideoPlayer', { size: [750, 1334], active: false }, [
      part(Skeleton),
      part(SpineExtender),
      part(FitScreen),
      part(Watched),
      part(Widget, { horizontalCenter: 0, verticalCenter: 0 }),
    ]),
  ],
);
