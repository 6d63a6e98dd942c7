import { RedDotType } from '#common/redDots/RedDotType';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button, press, roundButton, touch } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { chip, countDot, dotFor, tapHint } from '../../../../../kit/marks';
import { card, tray } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, inline, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-midautumn/activity';
const art = artOf(`${FOLDER}/textures/texture`);
const at = within(750, 960);

const figure = (name: string, file: string, place: NodeProps, plays?: string): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`), ...(plays && { defaultAnimation: plays }) }),
  ]);

// ---- the item line of the event, as a row of lights

const LIGHT_LEVELS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const;
const LIGHT_DISTANCE = 68;
const LINE_WIDTH = LIGHT_DISTANCE * (LIGHT_LEVELS.length - 1);
const lights = LIGHT_LEVELS.map((place, i) =>
  node(
    `icon_${place}`,
    { at: [i * LIGHT_DISTANCE - LINE_WIDTH / 2, 0] },
    [],
    [
      art.picture('dark', `smallicon_shadow_${place}`, { scale: 0.86 }),
      art.picture('lit', `smallicon_${place}`, { active: false, scale: 0.98 }),
    ],
  ),
);
const chain = card('progress_layer', { at: at(375, 254), size: [722, 112] }, [
  progressBar('progress_bar', { width: LINE_WIDTH, height: 20, at: [0, -32] }),
  node('icon_list', { at: [0, 13] }, [], lights),
]);

// ---- the reward for the highest light

const prize = (place: number, shown: 'res_1' | 'res_2', amount: string): NodeDraft =>
  node(
    `award_${place}`,
    { size: [88, 96] },
    [],
    [icon('icon', 78, { at: [0, 10] }, shown), text('count', amount, { ...type.amount, size: 26, at: [0, -30] })],
  );
const prizes = card('prizes', { at: at(556, 96), size: [352, 166] }, [
  inline('heading', 6, { at: [0, 52] }, [
    art.picture('moon', 'smallicon_10', { size: [46, 46] }),
    text('told', '点亮满月，领大奖', { ...type.name, size: 26, color: color.ink9 }),
  ]),
  inline('award_container', 10, { at: [0, -18] }, [
    prize(0, 'res_1', '×150'),
    prize(1, 'res_2', '×60'),
    prize(2, 'res_2', '×1'),
  ]),
]);

// ---- the firecracker

const banger = node(
  'banger',
  { ...touch, at: at(274, 104), size: [120, 150] },
  [press()],
  [
    figure('cracker', 'banger', { at: [0, 14] }, 'idle'),
    chip('fuse', '14:59', { width: 116, labelName: 'banger_countdown', at: [0, -58] }),
  ],
);

// ---- the bag with new items

const BAG_SIZE = [372, 108] as const;
const bag = node(
  'add',
  { at: [0, 98], size: BAG_SIZE },
  [sprite('btn-green-l', { size: BAG_SIZE }, { changes: true }), press()],
  [
    icon('add_icon', 84, { at: [-128, 10] }),
    text('told', '放上棋盘', { ...type.name, size: 40, on: 'green', at: [36, 7] }),
    countDot('bag_count', '3', { at: [BAG_SIZE[0] / 2 - 16, 44] }, 'number'),
  ],
);
const gift = node(
  'gift_button',
  { at: [-290, 102], size: [96, 110], active: false },
  [sprite('round-gold', { size: [96, 109] }), press()],
  [icon('sign', 66, { at: [0, 8] }, 'gift'), clock('gift_time', '已结束', { at: [0, -62], scale: 0.88 })],
);

/** Characters who appear when the player gets the highest item, the full moon. */
const guests = node(
  'guests',
  { at: [0, -40], active: false },
  [],
  (['NPC4', 'NPC8'] as const).map((npc, i) =>
    node(`guest_${i + 1}`, { at: [i ? 252 : -252, 0], scale: 1.1 }, [
      part(Skeleton, { data: asset('spine', `remote/tasknpcspine-j/${npc}`), defaultAnimation: 'NormalIdle1' }),
    ]),
  ),
);

const celebration = node(
  'celebration',
  { size: [1600, 2400], active: false },
  [part(Opacity), press()],
  [
    node('dim', { size: [1600, 2400] }, [
      sprite('white', { size: [1600, 2400] }, { tint: color.dim }),
      part(Opacity, { opacity: 205 }),
    ]),
    figure('rays', 'light', { at: [0, 60], scale: 2 }),
    node('new_light', { at: [0, 60], size: [96, 96] }, [part(Sprite)]),
    guests,
    text('new_told', '点亮新灯', { ...type.ribbon, size: 56, on: 'gold', at: [0, 330] }),
    text('light_name', '油灯', { ...type.name, size: 40, color: color.white, at: [0, -150] }),
    tapHint('点一下继续', [0, -260], 'continue'),
  ],
);

export default eventPage('mid_autumn_activity_view', {
  title: '迷你棋盘',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  cloth: false,
  behind: scenery({ art: art, floor: 0x4c529f }),
  assets: {
    atlas: [art.atlas],
    prefabs: [asset('prefab', 'gameassets/-views/board-2/game_board/prefabs/game_board')],
  },
  head: [
    roundButton('holiday_button', 'ticket', { side: 80, at: [-315, -156] }),
    dotFor([RedDotType.NewYearPassCard], 'pass_dot', { at: [-284, -122] }),
    roundButton('rank_button', 'trophy', { side: 80, at: [-222, -156] }),
  ],
  body: [
    figure('idle_cat', 'cat', { at: at(116, 184), scale: 0.94 }, 'idle1'),
    banger,
    prizes,
    chain,
    tray('tray', { at: at(375, 636), size: [640, 636] }),
    node('board', { at: at(375, 638), size: [604, 604] }),
    figure('boom_spine', 'boom', { at: at(375, 638), active: false }),
    art.picture('flame', 'flame', { active: false }),
  ],
  foot: [gift, bag, button('goto_collect', '去合成', { size: 'L', width: BAG_SIZE[0], at: [0, 98], active: false })],
  over: [celebration],
});
