import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { press, roundButton, touch } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { eventPage } from '../../../../../kit/event';
import { find } from '../../../../../kit/find';
import { bubble, chip } from '../../../../../kit/marks';
import { card } from '../../../../../kit/panels';
import { avatar } from '../../../../../kit/people';
import { icon, picture, sprite } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-christmas/monopoly';
const art = artOf(`${FOLDER}/textures/trip`);
const land = artOf(`${FOLDER}/textures/land`);

const figure = (name: string, file: string, place: NodeProps = {}, skin?: string): NodeDraft =>
  node(name, { ...place, active: false }, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`), ...(skin && { skin }) }),
    part(SpineExtender),
  ]);

// ---- the board, which code builds from the map

const PODIUM_POSITION = [0, -84] as const;
/** Vertical offset from a position in `BLOCK_POSITIONS` to the point where a player's pin stands. */
const FEET_Y = -62;
/** x position and height of each ice block of the podium. */
const BLOCK_POSITIONS = [
  [-52, 128],
  [-156, 96],
  [52, 78],
  [156, 52],
] as const;

const board = node(
  'board',
  {},
  [],
  [
    land.picture('land', 'land', { scale: 2 }),
    art.picture('podium', 'podium', { at: PODIUM_POSITION }),
    ...BLOCK_POSITIONS.map(([x, y], i) =>
      node(`rank_${i + 1}`, { at: [PODIUM_POSITION[0] + x, PODIUM_POSITION[1] + y + FEET_Y] }),
    ),
    node('grid_layer'),
    node('figure_layer'),
    node('countdown_layer'),
    figure('event_light', 'light'),
    node(
      'roll_layer',
      { at: [0, -20] },
      [],
      [figure('dice_1', 'dice', {}, 'blue'), figure('dice_2', 'dice', {}, 'blue')],
    ),
  ],
);

// ---- above the board: the progress of the four players

const ranks = ['rank_1', 'rank_2', 'rank_3', 'rank_4'] as const;
const PANEL_SIZE = [702, 158] as const;
const BOX_SIZE = [164, 66] as const;

/** The box of one player. Boxes change places when one player overtakes another. */
function player(i: number): NodeDraft {
  const name = text('user_name', '', { ...type.name, size: 22, align: 'left', at: [-16, 13], width: 94 });
  const children = [
    picture('own', 'want-ok', { size: BOX_SIZE, active: false }),
    avatar('avatar', 54, { at: [-50, 1] }),
    name,
    art.picture('cup', 'cup_1', { at: [-2, -15], size: [26, 26] }),
    text('rank_score', '0', { ...type.number, size: 24, align: 'left', at: [14, -14], width: 42 }),
    art.picture('rank_id', 'rank_1', { at: [-72, 22], scale: 0.82 }),
    art.picture('rank_arrive', 'seal', { at: [58, -12], scale: 0.62, active: false }),
  ];
  return node(
    `player_${i + 1}`,
    { at: [(i - 1.5) * 169, -34], size: BOX_SIZE },
    [sprite('want', { size: BOX_SIZE }), lookUp(children)],
    children,
  );
}

const rays = (alpha: number): ComponentDraft => part(Opacity, { opacity: alpha });

const panel = card('rank_panel', { at: [0, -196], size: PANEL_SIZE }, [
  node(
    'progressbox',
    { at: [-34, 36], size: [600, 60] },
    [],
    [
      progressBar('progerss', { width: 520, height: 34, label: '0/10', labelName: 'progress_label', at: [14, 0] }),
      art.picture('rank_cup', 'cup_1', { at: [-266, 3], size: [58, 58] }),
    ],
  ),
  ...[0, 1, 2, 3].map(player),
  node(
    'icon_box',
    { at: [300, 40], size: [84, 84], ...touch },
    [press()],
    [
      node('box_light', {}, [...art.picture('', 'shine', { size: [120, 120] }).parts, rays(200)]),
      art.picture('gifts', 'award_107', { size: [70, 70] }),
    ],
  ),
]);

/** Size of the bubble with the rewards for the four places. */
const GIFTS_SIZE = [360, 348] as const;
const gifts = node(
  'award_box',
  { at: [160, -454], active: false },
  [],
  [
    bubble('paper', { width: GIFTS_SIZE[0], height: GIFTS_SIZE[1] }),
    picture('tail', 'tail', { at: [136, GIFTS_SIZE[1] / 2 + 11], scale: [1, -1] }),
    ...[0, 1, 2, 3].map((i) =>
      node(
        `rewards${i + 1}`,
        { at: [0, 118 - i * 78] },
        [],
        [
          art.picture('place', ranks[i] ?? 'rank_1', { at: [-134, 0] }),
          ...[0, 1, 2].map((k) =>
            node(
              `thing_${k}`,
              { at: [-64 + k * 82, 0] },
              [],
              [icon('picture', 62), text('value', '', { ...type.amount, size: 24, at: [20, -20] })],
            ),
          ),
        ],
      ),
    ),
  ],
);

/** The picture of a cup. It moves from the board to the panel when the player gets points. */
const cup = node(
  'cup_ani',
  { active: false },
  [],
  [
    node('light', {}, [...art.picture('', 'shine', { size: [210, 210] }).parts]),
    art.picture('rank_cup1', 'cup_1', { size: [58, 58] }),
    art.picture('rank_cup2', 'cup_0', { size: [58, 58] }),
  ],
);

// ---- below the board: the dice

/** The button of a die, with the number of dice left. Code makes the die smaller while the other one is selected. */
function dieButton(name: 'normal' | 'lucky', shown: 'die_blue' | 'die_gold', x: number): NodeDraft {
  const die = node(
    `dice_${name}`,
    { size: [132, 132] },
    [sprite(name === 'normal' ? 'round-blue' : 'round-gold', { size: [132, 150] }), press()],
    [
      art.picture('die', shown, { at: [0, 12] }),
      chip(`${name}_dice_count`, '0', { at: [0, -58], width: 86, labelName: `${name}_count` }),
    ],
  );
  return node(`${name}_place`, { at: [x, 0] }, [], [die]);
}

/** The button that opens the packs with dice. */
const moreDice = (name: 'normal' | 'lucky', x: number): NodeDraft =>
  roundButton(`${name}_dice_click`, 'sign-plus', { color: 'green', side: 52, at: [x, -46] });

const dice = node(
  'dice_container',
  { at: [16, 96], size: [340, 190], scale: 1.1 },
  [],
  [
    dieButton('lucky', 'die_gold', 76),
    dieButton('normal', 'die_blue', -76),
    moreDice('normal', -164),
    moreDice('lucky', 164),
    figure('dice_click', 'click'),
    art.picture('double', 'double', { active: false }),
  ],
);

const page = eventPage('monopoly_view', {
  title: '骰子旅行',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: {
    atlas: [art.atlas],
    prefabs: ['monopoly_grid', 'monopoly_player', 'monopoly_bubble', 'monopoly_elk', 'monopoly_santa'].map((name) =>
      asset('prefab', `${FOLDER}/prefab/${name}`),
    ),
  },
  cloth: false,
  // By default, an event's page stays in memory for a minute after it is closed.
  options: { destroyDelay: 0 },
  behind: [board],
  head: [panel, node('hide_reward_btn', { size: [1600, 3600], active: false }, [press()]), gifts, cup],
  body: [],
  foot: [
    roundButton('recordBtn', 'book', { at: [-300, 70], side: 84 }),
    dice,
    roundButton('gift_btn', 'gift', { color: 'gold', side: 84, at: [300, 70], active: false }),
  ],
});
// Moves the clock down, because the panel would cover it.
Object.assign(find(page, 'clock').data, { at: [0, -298] });

export default page;
