// The status bar at the top of the screen, with the player's level, energy, stars and diamonds.
import { atlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { DrawGroup } from '#engine/components/DrawGroup';
import { Label } from '#engine/components/Label';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { Sprite } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, fontSize, space } from '#framework/constants/style';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { PowerEntrance } from '#shell/status/PowerEntrance';
import { press, roundButton, touch } from '../../../kit/buttons';
import { onCorner, redDot } from '../../../kit/marks';
import { icon, inline, picture, sprite } from '../../../kit/picture';
import { statusPill } from '../../../kit/status';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const STATUS = 'gameassets/-views/status/textures/status';
const statusAtlas = asset('spriteAtlas', STATUS);

const level = node(
  'level_layer',
  { touch: [space.touch, space.touch], size: [84, 90] },
  [press()],
  [
    picture('lv_box', 'level', { at: [0, -3] }),
    picture('expBar', 'level-ring', {}, { filled: 0 }),
    text('level_label', '1', { ...type.number, on: 'blue', size: 30 }),
  ],
);

const ENERGY_SIZE = [190, 56] as const;
const bolt = node('coin', { at: [14 - ENERGY_SIZE[0] / 2, 2], size: [60, 60] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', atlasFrame(STATUS, 'power_1')), atlas: statusAtlas }),
]);
const digits = { ...type.number, live: true } as const;
const amount = text('power_label', '100', digits);
const chefAmount = text('chef_power_label', '0', { ...digits, active: false });
const limit = text('power_limit', '/100', { ...digits, size: fontSize.body, color: color.ink5 });
const amounts = inline('content', 0, { at: [8, 2] }, [amount, chefAmount, limit], ENERGY_SIZE[0] - 74);
/** The time until the player gets the next energy. It is below the amount. */
const time = text('count_time', '01:59', {
  ...type.number,
  size: fontSize.body,
  color: color.ink5,
  at: [8, -10],
  active: false,
});
const ARROW_PLACE = { at: [-64, 16], size: [28, 28], angle: 90, active: false } as const;
const arrow = node('week_arrow', ARROW_PLACE, [sprite('sign-next', ARROW_PLACE, { tint: 0x57c13c }), part(Opacity)]);
const passMark = picture('week_up', 'spark', { at: [-70, 22], size: [24, 24], active: false });
const double = node('double_bet', { ...touch, at: [-70, -36], size: [48, 54], active: false }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', atlasFrame(STATUS, 'power_bet_1')), atlas: statusAtlas }),
  press(),
]);
const energy = node(
  'power_layer',
  { touch: [ENERGY_SIZE[0] + 24, space.touch], size: ENERGY_SIZE },
  [
    sprite('pill', { size: ENERGY_SIZE }),
    press(),
    part(PowerEntrance, {
      powerIcon: bolt,
      powerLabel: componentOf(amount, Label),
      countTime: componentOf(time, Label),
      weekArrow: arrow,
      weekUp: passMark,
      doubleBet: double,
      chefPowerLabel: componentOf(chefAmount, Label),
      limitLabel: componentOf(limit, Label),
      amounts,
    }),
  ],
  [bolt, amounts, picture('plus', 'plus', { at: [ENERGY_SIZE[0] / 2 - 10, 1] }), passMark, arrow, time, double],
);

const star = (layer: string, name: string, shown: 'res_0' | 'res_18' | 'heart', active = true): NodeDraft =>
  statusPill(layer, { width: 142, icon: shown, iconName: name, amount: '0', amountName: `${name}_label`, active });

const store = roundButton('store', 'shop', { color: 'gold', side: 64, active: false });
const dot = redDot('red_dot', { ...onCorner(64, 72), active: false });

const row = node(
  'top_layout',
  { size: [720, 0] },
  [
    part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 35 }),
    part(Widget, { top: 42, horizontalCenter: 0, mode: AlignMode.Always }),
    part(MoveOutOfScreenAnimation),
  ],
  [
    level,
    energy,
    star('star_layer', 'star', 'res_0'),
    star('cup_star_layer', 'cup_star', 'res_18', false),
    star('aixin_layer', 'aixin', 'heart', false),
    statusPill('diamond_layer', {
      width: 178,
      icon: 'res_2',
      iconName: 'coin',
      amount: '0',
      amountName: 'diamond_label',
      plus: true,
    }),
    node(store.data.name, store.data, store.parts, [...store.children, dot]),
  ],
);

const sandClock = node(
  'sand_clock',
  { touch: [space.touch, space.touch], at: [0, 0], size: [64, 64], active: false },
  [press(), part(Widget, { top: 96, right: 12 })],
  [
    icon('sand', 60, {}, 'clock'),
    text('sand_clock_label', '1:5', { ...type.number, size: 22, on: 'amount', at: [0, -34] }),
  ],
);

/** Blocks touches on the status bar. Hidden by default. */
const topMask = node('topMask', { size: [2400, 120], active: false }, [
  part(Widget, { top: 0, horizontalCenter: 0 }),
  part(BlockInput),
]);

export default screen(
  'status_bar_view',
  {
    options: { showMask: false, viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.Default },
    assets: {
      prefabs: [
        asset('prefab', 'gameassets/-views/status/add_res_animation'),
        asset('prefab', 'gameassets/-views/status/get_prop_animation'),
      ],
    },
  },
  [
    node('all', { size: [750, 1334] }, [part(SafeArea), part(DrawGroup)], [row, sandClock, topMask]),
    node('animation_layer', { size: [750, 1334] }, [part(DrawGroup)]),
  ],
);
