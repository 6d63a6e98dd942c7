// The menu at the right edge of the main page. Code adapts the height of its panel to the visible entries.
import { RedDotType } from '#common/redDots/RedDotType';
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { press, roundButton, touch } from './buttons';
import { scroll } from './lists';
import { chip, dotFor } from './marks';
import { avatar } from './people';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { text, type } from './text';
import { viewParts } from './view';

const WIDTH = 340;
const ROW_SIZE = [292, 78] as const;
const HEAD_SIZE = [326, 236] as const;
const SKY_COLOR = 0x84d6ff;
/** Reasons why the menu button can show a red dot. */
const RED_DOT_TYPES = [
  RedDotType.Notice,
  RedDotType.Email,
  RedDotType.Atlas,
  RedDotType.VipUser,
  RedDotType.SubscribeReward,
];

const entry = (name: string, label: string, shown: Frame, news?: RedDotType): NodeDraft =>
  node(
    name,
    { ...touch, size: ROW_SIZE },
    [sprite('card', { size: ROW_SIZE }), press()],
    [
      icon('icon', 54, { at: [-102, 3] }, shown),
      text('label', label, { ...type.name, align: 'left', at: [-56, 3], width: 150 }),
      picture('next', 'sign-next', { at: [118, 3], size: [40, 40] }, { tint: color.milk4 }),
      ...(news === undefined ? [] : [dotFor([news], `${name}_reddot`, { at: [82, 3] })]),
    ],
  );

const cloth = { size: HEAD_SIZE } as const;
const shape = {
  kind: 'rect',
  x: -HEAD_SIZE[0] / 2,
  y: -HEAD_SIZE[1] / 2,
  width: HEAD_SIZE[0],
  height: HEAD_SIZE[1],
  radius: 24,
} as const;
const copy = { size: [40, 40] } as const;

const head = (): NodeDraft => {
  const {
    data,
    parts,
    children: words,
  } = chip('edit_bg', '装扮', { width: 88, words: true, at: [0, -16], active: false });
  const badge = node(data.name, { ...data, ...touch }, [...parts, press()], words);
  const children = [
    node(
      'sky',
      cloth,
      [part(StencilMask, { shapes: [shape] })],
      [
        picture('blue', 'white', cloth, { tint: SKY_COLOR }),
        picture('squares', 'gingham-white', cloth, { tiled: true }),
      ],
    ),
    avatar('avatar', 122, { at: [0, 38] }),
    badge,
    text('name_label', '小屋主人', { ...type.player, at: [0, -50], width: 280 }),
    inline('uid', 8, { at: [0, -86] }, [
      text('uid_label', 'ID:10086352', { ...type.number, size: 22, color: color.ink7 }),
      node('copy_btn', { ...touch, ...copy }, [sprite('sign-copy', copy, { tint: color.ink7 }), press()]),
    ]),
    node(
      'login',
      { active: false },
      [],
      [
        icon('login_icon', 100, { at: [0, 38] }, 'default_avatar'),
        text('login_label', '点这里登录', { ...type.name, at: [0, -64] }),
        node('login_btn', { size: [300, 200] }),
      ],
    ),
  ];
  return node('head_view', { size: HEAD_SIZE, at: [0, -125] }, viewParts(children), children);
};

const entries = (): readonly NodeDraft[] => [
  entry('notice', '公告', 'megaphone', RedDotType.Notice),
  entry('mail', '信箱', 'mail', RedDotType.Email),
  entry('setting', '设置', 'gear'),
  entry('atlas', '图鉴', 'book', RedDotType.Atlas),
  entry('wxShare', '邻居群', 'chat', RedDotType.VipUser),
  entry('exchangeCode', '兑换码', 'ticket'),
  entry('kefu', '客服', 'headset'),
  entry('subscribe', '订阅提醒', 'bell', RedDotType.SubscribeReward),
  entry('theme', '主题', 'palette'),
  entry('wx_club', '游戏圈', 'gamepad'),
];

const ground = { size: [WIDTH, 900], anchor: [0.5, 1] } as const;
const fullScreen = { size: [2400, 3200] } as const;

/** The complete menu: its button, the panel with the entries, and a dark layer behind it. */
export function drawer(name: string, place: NodeProps, parts: readonly ComponentDraft[]): NodeDraft {
  const menu = roundButton('drawer_btn', 'sign-menu', { at: [329, 548] });
  const children = [
    node('mask', { ...fullScreen, active: false }, [sprite('white', fullScreen, { tint: color.dim }), part(Opacity)]),
    node(
      'drawer',
      { size: [WIDTH, 0], at: [195, 567], active: false },
      [part(Widget, { top: 100 })],
      [
        node('bg', ground, [sprite('card', ground), part(BlockInput)]),
        head(),
        scroll('btn_ScrollView', { size: [316, 608], at: [0, -560], gap: 10, padding: 4 }, entries()),
      ],
    ),
    node(
      menu.data.name,
      menu.data,
      [...menu.parts, part(Widget, { right: 10, top: 78 })],
      [...menu.children, dotFor(RED_DOT_TYPES, 'drawer_reddot', { at: [26, 28] })],
    ),
  ];
  return node(name, place, [...parts, ...viewParts(children)], children);
}
