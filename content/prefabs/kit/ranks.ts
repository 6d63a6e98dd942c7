// The page of a ranking, with tabs for its lists, the player's own row, and chests as rewards.
import { BlockInput } from '#engine/components/BlockInput';
import { SafeArea } from '#engine/components/SafeArea';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { backdrop, squares } from './backdrop';
import { button, helpButton, press, roundButton, touch } from './buttons';
import { tabs } from './choices';
import { rows as list } from './lists';
import { bubble, chip } from './marks';
import { ribbon } from './panels';
import { clock } from './people';
import { icon, picture } from './picture';
import { text, type } from './text';
import { named, screen, type ViewSettings } from './view';

export const art = artOf('remote/-passCard/ranks/textures/rows');
const grounds = {
  rabbit: 0xffc2d0,
  fox: 0xc9eca0,
  bear: 0xb2dcfb,
  panda: 0xd9c2f7,
  cat: 0xb0ead9,
  dog: 0xffe28c,
  pig: 0xb9def9,
  koala: 0xffcdd8,
  lion: 0xffbca8,
  frog: 0xdfcaf8,
} as const;
type Head = keyof typeof grounds;
export type Frame = ReturnType<typeof art.frame>;

/** Colour that matches the paper behind the lists. */
const PAPER_COLOR = 0xfffbf2;

export const RANK_ROW = { width: 686, height: 104, gap: 10 } as const;

export interface Ranked {
  readonly rank?: number;
  readonly name?: string;
  readonly head?: Head;
  readonly value?: string;
  /** Number of the chest's picture. undefined if the place gives no reward. */
  readonly box?: 1 | 2 | 3 | 4 | 5;
  readonly mine?: boolean;
  /** Text below the name. */
  readonly line?: string;
}

export const prize = (name: string, x: number): NodeDraft => {
  const children = [
    picture('bg', 'want', { size: [84, 84] }),
    picture('flash', 'glow', { size: [110, 110], active: false }),
    icon('prop', 66),
    text('count', '×1', { ...type.amount, size: 24, at: [18, -28] }),
  ];
  return node(name, { at: [x, 4], size: [84, 84] }, [part(NodeHolder, { nodes: named(children) })], children);
};

/** The row of one player in a ranking. `points` is the picture of the points. */
export function rankRow(
  name: string,
  points: Frame,
  shown: Ranked = {},
  place: NodeProps = {},
  more: readonly NodeDraft[] = [],
): NodeDraft {
  const { rank = 4, name: who = '', head, value = '0', box, mine = false, line = '' } = shown;
  const size = [RANK_ROW.width, RANK_ROW.height] as const;
  const medal = rank > 0 && rank < 4 ? (`rank_0${rank as 1 | 2 | 3}` as const) : undefined;
  const awards = node(
    'awardLayout',
    { size: [300, 84], at: [0, 4] },
    [],
    [prize('awardItem01', -96), prize('awardItem02', 0), prize('awardItem03', 96)],
  );
  const children = [
    art.picture('container', mine ? 'rank_bg03' : 'rank_bg02', { size }),
    node(
      'rank',
      { at: [-292, 4], size: [88, 88] },
      [],
      [
        art.picture('leadrank', medal ?? 'rank_01', { size: [78, 78], active: Boolean(medal) }),
        text('normalrank', String(rank), { ...type.number, size: 36, color: color.ink7, active: !medal }),
      ],
    ),
    text('norank', '未上榜', { ...type.body, at: [-292, 4], active: rank === 0 }),
    node('head', { at: [-202, 4], size: [78, 78] }, [], head ? [face(head, 78)] : []),
    node(
      'user_info',
      { at: [-150, 4] },
      [],
      [
        text('name', who, { ...type.player, size: 27, align: 'left', at: [0, 15], width: 210 }),
        text('level', line, {
          ...type.least,
          color: mine ? 0x358f2e : color.ink5,
          align: 'left',
          at: [0, -20],
          width: 230,
        }),
      ],
    ),
    node(
      'score',
      { at: [170, 4] },
      [],
      [
        node('points', { at: [-56, 0], size: [46, 46] }, [part(Sprite, { spriteFrame: points })]),
        text('count', value, { ...type.number, size: 32, align: 'left', at: [-28, 0] }),
      ],
    ),
    node('award', { ...touch, at: [290, 6], size: [84, 80], active: box !== undefined }, [
      art.sprite(`rank_box0${box ?? 4}`, { size: [84, 80] }),
      press(),
    ]),
    node('award_root_flag', { at: [180, 116] }),
    bubble('detail_awards', { width: 330, height: 116, tail: 100, at: [180, 116], active: false }, [awards]),
    ...more,
  ];
  const sprites = [
    'rank_01',
    'rank_02',
    'rank_03',
    'rank_box01',
    'rank_box02',
    'rank_box03',
    'rank_box04',
    'rank_box05',
    'rank_bg02',
    'rank_bg03',
  ] as const;
  return node(
    name,
    { ...place, size },
    [
      part(NodeHolder, { nodes: named(children) }),
      part(AssetHolder, { sprites: sprites.map((each) => art.frame(each)) }),
      // The player's own row can be pinned above other rows. It must then block touches on them.
      ...(mine ? [part(BlockInput)] : []),
    ],
    children,
  );
}

/** A player's avatar. Used in the example data of prefabs. */
export const face = (head: Head, side: number): NodeDraft =>
  node(
    'avatar',
    { size: [side, side] },
    [],
    [
      picture('ring', 'disc', { size: [side, side] }),
      picture('ground', 'disc', { size: [side * 0.9, side * 0.9] }, { tint: grounds[head] }),
      icon('face', side * 0.74, { at: [0, -1] }, `head/${head}`),
    ],
  );

export interface RankScreen extends ViewSettings {
  readonly title: string;
  readonly points: Frame;
  readonly row: string;
  /** Nodes to the left of the podium. A character by default. */
  readonly host?: readonly NodeDraft[];
  readonly shown?: {
    readonly time?: string;
    readonly people?: readonly Ranked[];
    readonly me?: Ranked;
  };
}

/** The three chests on a podium between two characters. */
const stage = (host?: readonly NodeDraft[]): NodeDraft => {
  const chest = (place: 1 | 2 | 3, x: number, floor: number, side: number) =>
    art.picture(`prize_${place}`, `rank_box0${place}`, { at: [x, floor + side * 0.38], size: [side, side * 0.95] });
  const friend = (spine: string, x: number) =>
    node(`friend_${x < 0 ? 1 : 2}`, { at: [x, -52], scale: 0.92 }, [
      part(Skeleton, { data: asset('spine', spine), defaultAnimation: 'NormalIdle1' }),
    ]);
  return node(
    'stage',
    { at: [0, -384] },
    [],
    [
      ...(host ?? [friend('remote/tasknpcspine-j/NPC2', -296)]),
      friend(`remote/tasknpcspine-j/${host ? 'NPC2' : 'NPC5'}`, 296),
      picture('light', 'glow', { at: [0, 150], size: [320, 320] }, { tint: 0xfff0b0 }),
      picture('floor', 'card', { at: [0, -24], size: [508, 52] }),
      art.picture('podium', 'podium', { at: [0, 61] }),
      chest(2, -150, 62, 92),
      chest(3, 150, 46, 86),
      chest(1, 0, 90, 116),
    ],
  );
};

/** A small label on the lower edge of a round button. */
const caption = (name: string, label: string, active = true): NodeDraft =>
  node(name, { at: [0, -40], size: [76, 32], active }, picture('', 'chip', { size: [76, 32] }).parts, [
    text('label', label, { ...type.least, color: color.white }),
  ]);

/**
 * The button that switches between the rankings of today and yesterday. Its label names the day to which a tap
 * switches.
 */
const dayButton = (): NodeDraft => {
  const made = roundButton('change_rank', 'calendar', { at: [315, -158], side: 76 });
  const faces = [caption('today_sprite', '今日', false), caption('ystday_sprite', '昨日')];
  return node(made.data.name, made.data, made.parts, [...made.children, ...faces]);
};

/** The button that opens the choice of another group. */
const groupButton = (): NodeDraft => {
  const made = roundButton('refresh_btn', 'head/rabbit', { at: [-315, -158], side: 76 });
  return node(made.data.name, { ...made.data, active: false }, made.parts, [...made.children, caption('word', '换组')]);
};

/** Fits a list to the height of its parent. `top` and `bottom` are the distances to the parent's edges. */
export function fillHeight(made: NodeDraft, top: number, bottom = 0): NodeDraft {
  const children = made.children.map((view) =>
    view.data.name === 'view'
      ? new NodeDraft(view.data, [...view.parts, part(Widget, { top: 0, bottom: 0 })], view.children)
      : view,
  );
  return new NodeDraft(made.data, [...made.parts, part(Widget, { top, bottom, horizontalCenter: 0 })], children);
}

/** Adds rows as children of a list, so that dragging these rows also scrolls the list. */
export const withRows = (made: NodeDraft, rows: readonly NodeDraft[]): NodeDraft =>
  new NodeDraft(made.data, made.parts, [...made.children, ...rows]);

/** Keeps a node at the distance `top` from the upper edge of its parent. */
export const atTop = (made: NodeDraft, top: number): NodeDraft =>
  new NodeDraft(made.data, [...made.parts, part(Widget, { top, horizontalCenter: 0 })], made.children);

export function rankScreen(name: string, look: RankScreen): NodeDraft {
  const { title, points, row, host, shown = {}, ...settings } = look;
  const { time, people = [], me } = shown;
  const counter = clock('clock', '已结束', { at: [0, -158] });
  if (time)
    for (const child of counter.children)
      if (child.data.name === 'time_label')
        for (const { fields } of child.parts) if ('text' in fields) Object.assign(fields, { text: time });
  const header = node(
    'header',
    { at: [0, 667], size: [750, 0] },
    [part(Widget, { top: 0, horizontalCenter: 0 })],
    [
      stage(host),
      ribbon('title', title, { at: [0, -80], width: 440 }),
      counter,
      roundButton('btn_close', 'sign-back', { at: [-315, -62] }),
      helpButton('tip', { at: [315, -62] }),
      dayButton(),
      groupButton(),
      node(
        'day_rank_group',
        { at: [0, -201], active: false },
        [],
        [chip('group_chip', '第 12 组', { labelName: 'day_group', words: true, height: 36, width: 128 })],
      ),
    ],
  );
  const chosen = tabs('today_tab_bg', ['今日', '小组', '总榜'], { width: 222, selected: 1 });
  const group = chosen.children[1];
  if (group) Object.assign(group.data, { name: 'group_tab' });
  const LIST_HEIGHT = 1334 - 470;
  const size = [RANK_ROW.width, LIST_HEIGHT] as const;
  const lines = people.map((each, i) =>
    rankRow(`row_${i + 1}`, points, each, {
      at: [0, LIST_HEIGHT / 2 - (RANK_ROW.height + RANK_ROW.gap) * (i + 0.5) - 8],
    }),
  );
  const mine = rankRow('rank_item_myself_down', points, { ...me, mine: true }, { scale: 1.04 });
  // Covers the rows of the list that would be visible below the player's own row.
  const foot = picture('foot', 'white', { at: [0, -60], size: [RANK_ROW.width, 120] }, { tint: PAPER_COLOR });
  const own = node(
    'own',
    { at: [0, -359], size: [750, 132] },
    [part(Widget, { bottom: 8, horizontalCenter: 0 })],
    [new NodeDraft(mine.data, mine.parts, [foot, ...mine.children])],
  );
  const body = [
    picture('paper', 'card', { at: [0, -255], size: [726, 904] }),
    node(
      'tabs',
      { at: [0, 241], size: [660, 76] },
      [part(Widget, { top: 388, horizontalCenter: 0 })],
      [chosen, node('yesterdayTabNode', { active: false }, [], [tabs('yesterday_tab', ['昨日'], { width: 222 })])],
    ),
    node(
      'sample',
      { at: [0, -235], size, active: lines.length > 0 },
      [part(Widget, { top: 470, horizontalCenter: 0 })],
      lines,
    ),
    withRows(fillHeight(list('scroll_view', row, { at: [0, -235], size, gap: RANK_ROW.gap, endSpace: 130 }), 480), [
      atTop(rankRow('rank_item_myself_up', points, { mine: true }, { at: [0, 375], active: false }), 4),
      own,
    ]),
    node(
      'topRankItems',
      { at: [0, -200], active: false },
      [],
      [
        icon('waiting', 150, { at: [0, 160] }, 'head/rabbit'),
        text('empty', '', { ...type.heading, at: [0, 50] }),
        node(
          'failed',
          { active: false },
          [],
          [
            text('failed_words', '网络开小差了', { ...type.body, at: [0, 60] }),
            button('retry_btn', '再试一次', { width: 220, at: [0, -20] }),
          ],
        ),
      ],
    ),
    // An invitation in the free space below a list with few rows.
    node(
      'few',
      { at: [0, -300], active: false },
      [],
      [
        icon('waiting', 150, { at: [0, 70] }, 'head/bear'),
        text('few_words', '榜上位子还多，快来占一个', { ...type.heading, size: 30, at: [0, -40] }),
      ],
    ),
  ];
  const paper = body[0];
  if (paper)
    body[0] = new NodeDraft(
      paper.data,
      [...paper.parts, part(Widget, { top: 460, bottom: -40, horizontalCenter: 0 })],
      [],
    );
  const children = [
    backdrop('back', art.sprite('ground', { size: [750, 1334] })),
    squares(),
    node('safe_area', { size: [750, 1334] }, [part(SafeArea)], [header, ...body]),
    node('detailAwardRoot'),
    node('screen', { size: [750, 1334], active: false }),
    icon('loading', 96, { active: false }, 'loading'),
  ];
  return screen(name, settings, children);
}
