import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, componentOf, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { button, press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { onCorner, redDot } from '../../../kit/marks';
import { clock } from '../../../kit/people';
import { picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const FOLDER = 'remote/-firefly/entrance';
const CARD_SIZE = [150, 104] as const;
const BAR_WIDTH = 132;

const figure = (name: string, file: string, plays: string, at: readonly [number, number], scale: number) =>
  node(name, { at, scale }, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`), defaultAnimation: plays, loop: true }),
  ]);

/** The part of the bar for the player's team. */
const own = picture('own', 'bar-fill', { anchor: [0, 0.5], at: [-BAR_WIDTH / 2 + 3, 0], size: [BAR_WIDTH / 2, 24] });
const match = node(
  'match_container',
  { active: false },
  [],
  [
    node(
      'teams',
      { at: [0, -30], size: [BAR_WIDTH, 30] },
      [
        sprite('pill', { size: [BAR_WIDTH, 30] }, { tint: 0x5fa8f5 }),
        part(ProgressBar, { barSprite: componentOf(own, Sprite), totalLength: BAR_WIDTH - 6, progress: 0.5 }),
      ],
      [own],
    ),
    figure('light', 'light', 'idle1', [0, -30], 0.42),
    text('self_team_value', '12', { ...type.number, size: 26, on: 'gold', at: [-44, -30], width: 56 }),
    text('enemy_team_value', '9', { ...type.number, size: 26, on: 'blue', at: [44, -30], width: 56 }),
    node('self_team_value_anim_node', { at: [-36, 4] }),
  ],
);
const search = node(
  'search_container',
  { active: false },
  [],
  [
    text('search_words', '找队友', { ...type.name, size: 24, at: [0, -22] }),
    ...[0, 1, 2].map((i) =>
      picture(`dot_${i}`, 'disc', { at: [(i - 1) * 18, -42], size: [11, 11] }, { tint: 0xffb128 }),
    ),
  ],
);
const wait = node(
  'wait_container',
  { active: false },
  [],
  [button('search_btn', '组队', { size: 'S', width: 124, at: [0, -26] })],
);

const children = [
  node('guid_huangguang', { size: [CARD_SIZE[0], 158], at: [0, 14] }),
  node('click_btn', { size: CARD_SIZE, touch: [CARD_SIZE[0], 150] }, [sprite('card', { size: CARD_SIZE }), press()]),
  figure('spine', 'lantern', 'Idle', [0, 19], 0.66),
  match,
  search,
  wait,
  redDot('prize', { ...onCorner(...CARD_SIZE), active: false }),
  clock('clock', '已结束', { at: [0, 79], scale: 0.84 }),
];

/** The cell of the firefly match in the order bar. */
export default node(
  'firefly_entrance',
  { size: CARD_SIZE },
  [lookUp(children), part(AssetHolder, { prefabs: [asset('prefab', `${FOLDER}/add_firefly`)] })],
  children,
);
