import { RedDotType } from '#common/redDots/RedDotType';
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { button, press, roundButton, touch } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { chip, dotFor } from '../../../../../kit/marks';
import { tray } from '../../../../../kit/panels';
import { icon, inline, picture, sprite } from '../../../../../kit/picture';
import { grid } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-goldenpig/activity';
const art = artOf(`${FOLDER}/textures/golden_pig_activity`);

const figure = (name: string, file: string, place: NodeProps = {}, more: readonly ComponentDraft[] = []): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`) }), ...more]);

const [CELL, GAP] = [[212, 196], 12] as const;
const BOARD_SIZE = [700, 656] as const;
const cells = grid(3, 3, CELL, GAP).map((at, i) =>
  node(
    `cell${i}`,
    { at, size: CELL },
    [art.sprite('cell', { size: CELL })],
    [
      art.picture('select', 'cell_on', { active: false }),
      art.picture('double', 'card', { at: [0, 4] }),
      art.picture('hammer', 'hammer', { at: [0, 4], active: false }),
      figure('select_spine', 'select', { active: false }),
    ],
  ),
);
const board = node(
  'content',
  { at: [0, 172], size: BOARD_SIZE, anchor: [0.5, 0], scale: 0.8 },
  [],
  [
    tray('tray', { at: [0, BOARD_SIZE[1] / 2], size: BOARD_SIZE }),
    node('cells', { at: [0, BOARD_SIZE[1] / 2], size: BOARD_SIZE }, [], cells),
  ],
);

/** The reward that the pig holds at the moment. */
const prize = node(
  'reward',
  { at: [-268, 150], size: [168, 236] },
  [part(Opacity)],
  [
    picture('paper', 'card', { size: [168, 236] }),
    text('held', '敲开得', { ...type.body, at: [0, 88] }),
    art.picture('power_mul', 'mult1', { at: [0, 38] }),
    inline('power', 2, { at: [0, -26] }, [
      icon('bolt', 48, {}, 'res_1'),
      text('power_count', '5', { ...type.number, size: 32 }),
    ]),
    inline('star', 2, { at: [0, -76] }, [
      icon('thing', 48, {}, 'res_0'),
      text('star_count', '3', { ...type.number, size: 32 }),
    ]),
  ],
);

const beans = node(
  'beans',
  { at: [-250, 92], size: [196, 76] },
  [sprite('pill', { size: [196, 76] })],
  [
    art.picture('bean', 'bean', { at: [-66, 3] }),
    text('lottery_btn_label', '400', { ...type.number, size: 36, at: [18, 2], width: 120 }),
  ],
);

/** Shows the price of a draw, or the number of beans that the player lacks. */
const ready = button('lottery_btn', '抽一次', { size: 'L', width: 400, at: [112, 92] });
const draw = node(ready.data.name, ready.data, ready.parts, [
  inline('content', 10, { at: [0, 7] }, [
    text('told', '抽一次', { ...type.name, size: 40, on: 'green' }),
    art.picture('bean', 'bean'),
    text('price', '400', { ...type.number, size: 44, on: 'green' }),
  ]),
]);

const dim = node('pig_mask', { size: [1600, 2400], active: false }, [
  ...picture('', 'white', { size: [1600, 2400] }, { tint: color.dim }).parts,
  part(Opacity, { opacity: 0 }),
  part(BlockInput),
]);

/** The pig, its stage and its reward. Code positions them above the cells, whose height depends on the screen. */
const stage = node(
  'stage',
  {},
  [],
  [
    prize,
    node('friend', { at: [236, 4], scale: 0.84 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC4'), defaultAnimation: 'NormalIdle1' }),
    ]),
    art.picture('floor', 'stage', { at: [0, 6], scale: 0.8 }),
    node(
      'pig_scene',
      { scale: 0.8 },
      [],
      [
        figure('light_back', 'light', { at: [0, 140], active: false }),
        node('pig_size', {}, [], [figure('pig', 'pig')]),
        figure('light_front', 'light', { at: [0, 140], active: false }),
      ],
    ),
    node('hit_btn', { at: [0, 130], size: [360, 380], active: false }, [press()]),
    chip('hit_hint', '敲三下，把它敲开！', { words: true, width: 330, height: 56, at: [0, -76], active: false }),
    text('won_multiple', '×20', { ...type.number, size: 150, on: 'coral', at: [0, 300], active: false }),
    node('top_guide', { at: [0, 140], size: [660, 300] }),
  ],
);

export default eventPage('golden_pig_activity_view', {
  title: '金猪存钱罐',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  behind: scenery({ art: art, floor: 0xb8483f, edge: 0xffb08c }),
  assets: { atlas: [art.atlas] },
  head: [
    roundButton('gift_btn', 'gift', { color: 'gold', side: 80, at: [315, -156] }),
    node(
      'pass_card_btn',
      { ...touch, at: [-315, -156], size: [80, 92] },
      [sprite('round-blue', { size: [80, 92] }), press()],
      [art.picture('sign', 'pass', { at: [0, 5] }), dotFor([RedDotType.GoldenPigPass], 'pass_dot', { at: [30, 34] })],
    ),
    figure('progress', 'progress', { at: [0, -256 - 500] }, [part(Opacity)]),
  ],
  body: [],
  foot: [board, beans, draw],
  over: [dim, stage, node('move_pig', { active: false }, [art.sprite('card')])],
});
