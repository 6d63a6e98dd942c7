// A ranking of a pass: the first three players on a podium, the others in a list.
import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from './art';
import { backdrop, squares } from './backdrop';
import { button, press, roundButton } from './buttons';
import { lookUp } from './cells';
import { tabs } from './choices';
import { rows as list } from './lists';
import { chip } from './marks';
import { frame, icon, picture } from './picture';
import { face, fillHeight, RANK_ROW, type Ranked, rankRow, art as ranks } from './ranks';
import { text, type } from './text';
import { screen } from './view';

const skin = artOf('remote/-passCard/-mainPassCard/rank/rankAtlas');
const pass = artOf('remote/-passCard/trail/textures/pass');
const folder = 'remote/-passCard/-mainPassCard/rank/prefab';

/** For places 1 to 3: x of the podium's step, its height, and the size of the avatar. */
const steps = [
  [0, 98, 100],
  [-150, 70, 84],
  [150, 54, 84],
] as const;

function winner(place: 1 | 2 | 3, who?: Ranked): NodeDraft {
  const [x = 0, rise = 0, side = 84] = steps[place - 1] ?? [];
  const children = [
    node('head', { at: [0, side / 2], size: [side, side] }, [], who?.head ? [face(who.head, side)] : []),
    ranks.picture('rank', `rank_0${place}`, { at: [side / 2 - 6, side - 12], size: [44, 44] }),
    text('name', who?.name ?? '', { ...type.player, size: 24, at: [0, -rise - 26], width: 144 }),
    text('level', who?.line ?? '', { ...type.least, color: color.ink5, at: [0, -rise - 84], active: false }),
    node(
      'score',
      { at: [0, -rise - 58] },
      [],
      [
        node('res_icon', { at: [-34, 0], size: [34, 34] }, [ranksPoint()]),
        pass.picture('passLevelIcon', 'bloom', { at: [-34, 0], size: [34, 34], active: false }),
        text('count', who?.value ?? '', { ...type.number, size: 26, align: 'left', at: [-12, 0] }),
      ],
    ),
    node('score_container', { active: false }, [], [text('score_count', '', { ...type.number, size: 22 })]),
  ];
  return node(`rank_${place}`, { at: [x, rise] }, [lookUp(children)], children);
}

const ranksPoint = () => {
  const made = picture('', 'white', { size: [34, 34] }).parts[0];
  if (!made) throw new Error('The picture has no Sprite component.');
  return { ...made, fields: { ...made.fields, spriteFrame: frame('res_15') } };
};

export interface Board {
  readonly people?: readonly Ranked[];
  readonly me?: Ranked;
  readonly time?: string;
}

export function leaderboard(name: string, { people = [], me, time = '6天 14时' }: Board = {}): NodeDraft {
  const chosen = tabs('today_tab_bg', ['今日', '总榜', '等级'], { width: 222 });
  chosen.children.forEach((tab, i) => {
    for (const side of tab.children) {
      const selected = side.data.name === 'selected';
      Object.assign(side.data, { name: `today_tab_${i}${selected ? '_sel' : ''}` });
      if (selected) continue;
      const words = skin.picture(`today_text_normal_${i}`, `rank_text0${(i + 1) as 1 | 2 | 3}`, { at: [0, -8] });
      (side.children as NodeDraft[]).splice(0, 1, words);
    }
  });
  const LIST_TOP = 594;
  const size = [RANK_ROW.width, 1334 - LIST_TOP - 130] as const;
  const middle = 667 - LIST_TOP - size[1] / 2;
  const step = RANK_ROW.height + RANK_ROW.gap;
  const lines = people
    .slice(3)
    .map((each, i) => rankRow(`row_${i + 4}`, frame('res_15'), each, { at: [0, size[1] / 2 - step * (i + 0.5) - 6] }));
  const yesterday = node(
    'yesterday_tab_bg',
    { size: [222, 76], active: false },
    [],
    [text('yesterday', '昨日', { ...type.name, color: color.coral7 })],
  );
  const fromTop = (top: number, x: number) => part(Widget, { top, horizontalCenter: x });
  const children = [
    backdrop('bg01', skin.sprite('rank_bg01', { size: [750, 1334] })),
    squares(),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        node(
          'header',
          { at: [0, 667], size: [750, 0] },
          [part(Widget, { top: 0, horizontalCenter: 0 })],
          [
            picture('ribbon', 'ribbon', { at: [0, -80], size: [420, 118] }),
            skin.picture('rank_title', 'rank_title', { at: [0, -68] }),
            chip('time_place', time, { icon: 'clock', labelName: 'time', at: [0, -158], width: 156 }),
            text('over_label', '已经结束', { ...type.name, at: [0, -158], active: false }),
            roundButton('btn_close', 'sign-back', { at: [-315, -62] }),
            node('rule_btn', { at: [315, -62], size: [80, 80], touch: [96, 96] }, [
              skin.sprite('icon_flower', { size: [80, 80] }),
              press(),
            ]),
          ],
        ),
        node('bg02', { at: [0, -220], size: [726, 1000] }, [
          skin.sprite('rank_bg02', { size: [726, 1000] }),
          part(Widget, { top: 388, bottom: -40, horizontalCenter: 0 }),
        ]),
        node(
          'rank_top_bg',
          { at: [0, 667 - 406], size: [464, 0] },
          [fromTop(406, 0)],
          [
            picture('light', 'glow', { at: [0, 120], size: [420, 420] }, { tint: 0xfff0b0 }),
            ranks.picture('podium', 'podium', { at: [0, 61] }),
            winner(2, people[1]),
            winner(3, people[2]),
            winner(1, people[0]),
          ],
        ),
        node('tabs', { at: [0, 667 - 540], size: [660, 76] }, [fromTop(502, 0)], [chosen, yesterday]),
        node(
          'change_place',
          { at: [292, 667 - 162], size: [130, 64] },
          [fromTop(130, 292)],
          [
            picture('change_ground', 'btn-blue-s', { size: [130, 64] }),
            text('change_rank', '昨日排行', { ...type.name, size: 24, on: 'blue', at: [0, 5], touch: [136, 92] }, [
              press(),
            ]),
          ],
        ),
        node(
          'rank_content',
          { at: [-272, 667 - 166], size: [176, 80] },
          [skin.sprite('group_bg', { size: [176, 80] }), fromTop(126, -272)],
          [
            node(
              'total_rank_group',
              { active: false },
              [],
              [
                text('group', '郁金香组', { ...type.name, size: 26, at: [0, 16], width: 154 }),
                text('sub_group', '春天捧着的小杯子', { ...type.least, at: [0, -13], width: 154 }),
              ],
            ),
            node('day_rank_group', {}, [], [text('day_group', '第 12 组', { ...type.name, size: 28, at: [0, 4] })]),
          ],
        ),
        fillHeight(
          list('scroll_view', `${folder}/snow_rank_item`, { at: [0, middle], size, gap: RANK_ROW.gap }),
          LIST_TOP,
          130,
        ),
        node(
          'sample',
          { at: [0, middle], size, active: lines.length > 0 },
          [part(Widget, { top: LIST_TOP, horizontalCenter: 0 })],
          lines,
        ),
        text('mai_nomail', '还没有别人上榜', { ...type.body, at: [0, -120], active: false }),
        icon('loading', 96, { at: [0, -120], active: false }, 'loading'),
        node(
          'foot',
          { at: [0, -667], size: [750, 0] },
          [part(Widget, { bottom: 0, horizontalCenter: 0 })],
          [
            node(
              'me_rank',
              { at: [-62, 66], scale: 0.86 },
              [],
              me ? [rankRow('me', frame('res_15'), { ...me, mine: true })] : [],
            ),
            text('no_rank_prompt', '还没有花徽章，去接单吧', { ...type.name, size: 26, at: [-62, 66], active: false }),
            button('go_task_btn', '接单', { width: 124, at: [302, 68] }),
          ],
        ),
        node('screen', { size: [750, 1334], active: false }),
      ],
    ),
  ];
  return screen(
    name,
    {
      assets: {
        prefabs: [asset('prefab', `${folder}/avatar`), asset('prefab', `${folder}/snow_rank_item`)],
        atlas: [skin.atlas],
      },
    },
    children,
  );
}
