import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { button } from '../../../../../kit/buttons';
import { clip, clipPlayer, fade, move } from '../../../../../kit/clips';
import { eventPage } from '../../../../../kit/event';
import { icon, picture, sprite } from '../../../../../kit/picture';
import { scenery } from '../../../../../kit/scenery';
import { starArt as art, stars } from '../../../../../kit/stars';
import { text, type } from '../../../../../kit/text';

const BADGE_SIZE = [250, 168] as const;

/** The badge of a title: its name, its reward, and the number of fans that it needs. */
const badge = (level: number): NodeDraft =>
  node(
    `badge_${level}`,
    { size: BADGE_SIZE },
    [],
    [
      picture('guang', 'glow', { size: [400, 330] }, { tint: color.gold3, additive: true }),
      node('ready', { size: BADGE_SIZE }, [sprite('card-ready', { size: BADGE_SIZE })]),
      node('ahead', { size: BADGE_SIZE }, [sprite('card', { size: BADGE_SIZE })]),
      text('title_name', '人气新星', { ...type.name, size: 30, at: [0, 56], width: 220 }),
      icon('icon', 78, { at: [-48, 4] }),
      text('number', 'x30', { ...type.number, size: 36, at: [40, 4], width: 100 }),
      art.picture('star', 'star', { at: [0, 4] }),
      text('title_fans', '粉丝数:3600', { ...type.least, size: 24, at: [0, -48], width: 220 }),
    ],
  );

const line = (index: number): NodeDraft => picture(`line_${index}`, 'line', { size: [660, 8] }, { tint: color.gold3 });

/** Start of each stroke of the hand, in seconds. */
const STROKES = [0.8, 2.4];

/** The hand of the tutorials. It shows that the player can pull the titles closer. */
const hand = node(
  'hand',
  { at: [40, 250] },
  [
    part(Opacity, { opacity: 0 }),
    clipPlayer(
      [
        clip('pull', 4, [
          move(
            '',
            'y',
            ...STROKES.flatMap(
              (at) =>
                [
                  [at, 250, 'sineInOut'],
                  [at + 1, 0],
                ] as const,
            ),
          ),
          fade(
            '',
            ...STROKES.flatMap(
              (at) =>
                [
                  [at - 0.2, 0],
                  [at, 255],
                  [at + 1, 255],
                  [at + 1.3, 0],
                ] as const,
            ),
          ),
        ]),
      ],
      true,
    ),
  ],
  [
    node('hand_icon', { at: [20, -20] }, [
      part(Skeleton, { data: asset('spine', 'gameassets/-views/tutorial/spine/finger'), defaultAnimation: 'stay' }),
    ]),
  ],
);

export default eventPage('walk_of_fame_view', {
  title: '星光大道',
  ground: art.sprite('night', { size: [1600, 2400] }),
  help: false,
  cloth: false,
  behind: scenery({ art, floor: 0x9a4fa6, ceiling: [[0x7b4fc0, 14]] }),
  options: { viewAnimation: ViewAnimation.Scale, destroyWhenClose: true, destroyDelay: 0 },
  body: [
    node(
      'kuang',
      { size: [720, 840], at: [0, -10] },
      [],
      [
        art.picture('road', 'road', { size: [1040, 1420], at: [0, -290] }),
        node(
          'lines',
          {},
          [],
          Array.from({ length: 12 }, (_, i) => line(i)),
        ),
        node('title_node', {}, [], [7, 6, 5, 4, 3, 2, 1, 0].map(badge)),
      ],
    ),
    stars('walker', { at: [-196, -400], scale: 1.16 }),
    hand,
    node('target', { size: [750, 960] }),
  ],
  foot: [button('back_btn', '回到舞台', { size: 'L', width: 360, at: [0, 78] })],
});
