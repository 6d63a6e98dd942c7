// Parts of the pages, windows and order cells of races.

import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color, fontSize } from '#framework/constants/style';
import { RewardImage } from '#shell/rewards/RewardImage';
import { lookUp } from './cells';
import { eventCell } from './event';
import { bubble, chip, tapHint } from './marks';
import { inline, picture } from './picture';
import type { Spot } from './place';
import { placeRibbon, slots, tapArea } from './prizes';
import { prize } from './ranks';
import { text, type } from './text';
import { screen } from './view';

/** Start position of a player in a race, and the four points of the Bézier curve along which the player moves. */
export interface RaceLane {
  readonly start: Spot;
  readonly path: readonly [Spot, Spot, Spot, Spot];
}

/**
 * The lanes of a race, and the node "players", to which code adds the players. `middle` is the position of this node.
 */
export const raceTrack = (lanes: readonly RaceLane[], middle: Spot): readonly NodeDraft[] => [
  node(
    'track_map',
    {},
    [],
    lanes.map(({ path }, lane) =>
      node(
        `lane_${lane + 1}`,
        {},
        [],
        path.map((at, i) => node(`point_${i + 1}`, { at })),
      ),
    ),
  ),
  node(
    'begin_point',
    {},
    [],
    lanes.map(({ start }, lane) => node(`begin_${lane + 1}`, { at: start })),
  ),
  node('players', { at: middle }),
];

/**
 * A player in a race: `figure`, and a label with name and points. `words` is the position of the label, and `marks` are
 * additional nodes on the label.
 */
export function racer(
  name: string,
  figure: readonly NodeDraft[],
  words: NodeProps,
  marks: readonly NodeDraft[] = [],
): NodeDraft {
  const children = [
    ...figure,
    node(
      'score_content',
      words,
      [],
      [
        picture('scoreBg', 'chip', { size: [122, 62] }),
        text('name', '?', { ...type.player, size: fontSize.least, color: color.white, at: [0, 14], width: 112 }),
        text('score', '0', { ...type.number, size: 26, color: color.gold3, at: [0, -12], width: 112 }),
        ...marks,
      ],
    ),
  ];
  return node(name, {}, [lookUp(children)], children);
}

/** Text and animated dots while the game searches for the other players. */
export const raceWaiting = (words: string, place: NodeProps): NodeDraft =>
  node(
    'waiting',
    { ...place, active: false },
    [],
    [
      chip('waiting_words', words, { words: true, width: 300, height: 56 }),
      node(
        'dot',
        { at: [0, -44] },
        [],
        [-27, 0, 27].map((x, i) => picture(`dot_${i + 1}`, 'disc', { at: [x, 0], size: [16, 16] })),
      ),
    ],
  );

/** The number of points needed to finish the race, between the texts `before` and `behind`. */
export const raceTarget = (before: string, behind: string, place: NodeProps): NodeDraft =>
  inline('target', 6, place, [
    text('before', before, { ...type.body, color: color.white }),
    text('tip_score', '55', { ...type.number, size: 34, color: color.gold3 }),
    text('behind', behind, { ...type.body, color: color.white }),
  ]);

const CELL_SIZE = [92, 92] as const;
/** A reward in the bubble: "icon" with its picture, and "count" with its amount, such as "x2". */
const content = (name: string): NodeDraft => {
  const sprite = picture('picture', 'want', { size: [68, 68] });
  const shown = node(
    'icon',
    { at: [0, 6], size: [68, 68] },
    [part(RewardImage, { image: componentOf(sprite, Sprite) })],
    [sprite],
  );
  return node(name, { size: CELL_SIZE }, [], [shown, text('count', 'x1', { ...type.amount, size: 24, at: [14, -30] })]);
};

/** The bubble that lists the contents of a reward box. `BoxDetailView` fills the node "container". */
export function boxDetail(name: string): NodeDraft {
  const things = node(
    'container',
    { size: [CELL_SIZE[0] * 3, CELL_SIZE[1]] },
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 4 })],
    [1, 2, 3].map((i) => content(`reward_${i}`)),
  );
  const paper = bubble('paper', { width: 320, height: 116, tail: 0, at: [0, 0] }, [things]);
  return node(name, {}, [lookUp([paper])], [paper]);
}

/** The window with the reward for the player's place in a race. `guests` are figures beside the chest. */
export const rankReward = (name: string, guests: readonly NodeDraft[] = []): NodeDraft =>
  screen(
    name,
    { options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false, destroyWhenClose: true } },
    [
      picture('flash', 'glow', { at: [0, 60], size: [900, 900] }, { tint: 0xffe79a }),
      // Code sets the skeleton of the chest, which depends on the place.
      node('reward_spine', { at: [0, -70] }, [part(Skeleton)]),
      ...guests,
      placeRibbon('place', '到达终点', 'rank', '1'),
      node(
        'awards',
        { at: [0, -320] },
        [],
        slots(
          (i) => `awardItem0${i}`,
          (cell, x) => prize(cell, x * 0.75),
        ),
      ),
      tapHint('点一下收进口袋', [0, -540]),
      tapArea('all_mask'),
    ],
  );

/**
 * The cell of a race in the order bar, with a medal for the player's place and "+1" for a new point. The returned node
 * lacks the component `lookUp(children)`, which the caller must add.
 */
export function raceCell(name: string, shows: NodeDraft, medal: (place: 1 | 2 | 3 | 4 | 5) => AssetRef): NodeDraft {
  const { data, children } = eventCell(name, { shows });
  const medals = ([1, 2, 3, 4, 5] as const).map((place) =>
    node(`medal_${place}`, { at: [-46, 34], scale: 0.7, active: false }, [
      part(Sprite, { spriteFrame: medal(place), sizeMode: SpriteSize.Raw }),
    ]),
  );
  const gain = node(
    'flutter_num',
    { at: [0, 20], active: false },
    [part(Opacity)],
    [text('gain', '+1', { ...type.amount, size: 30 })],
  );
  return node(name, data, [], [...children, ...medals, gain]);
}
