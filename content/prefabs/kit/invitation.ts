// The page for inviting friends: a scene above, and a list of milestones with their rewards below.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { backdrop } from './backdrop';
import { progressBar } from './bars';
import { button, helpButton, press, roundButton } from './buttons';
import { tabs } from './choices';
import { chip } from './marks';
import { ribbon } from './panels';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';
import { named, screen } from './view';

const art = artOf('remote/-views/invite/textures/invite');
const folder = 'remote/-views/invite/prefab';

/** Size of a milestone's row, including the gap to the next one. */
export const MILESTONE = { width: 670, height: 130 } as const;
const CARD_SIZE = [MILESTONE.width, 118] as const;

export interface Milestone {
  readonly count: number;
  /** Number of friends who have joined. */
  readonly has?: number;
  readonly state?: 'waits' | 'ready' | 'done';
  readonly icon?: ReturnType<typeof art.frame>;
  readonly amount?: number;
}

const layerOf = (name: string, place: NodeProps, children: readonly NodeDraft[], sprites = false): NodeDraft =>
  node(
    name,
    { ...place, size: [MILESTONE.width, MILESTONE.height] },
    [
      part(NodeHolder, { nodes: named(children) }),
      part(Opacity),
      ...(sprites
        ? [
            part(AssetHolder, {
              sprites: [art.frame('cell_bg_reward'), art.frame('cell_bg_normal')],
              atlas: [art.atlas],
            }),
          ]
        : []),
    ],
    children,
  );

/** The parts of a milestone's row. They lie in five layers, and each is positioned from the middle of the row. */
export const milestone = {
  ui: ({ count = 1, has = 0, state = 'waits' }: Partial<Milestone> = {}, place: NodeProps = {}) =>
    layerOf(
      'cell_ui',
      place,
      [
        art.picture('bg', state === 'ready' ? 'cell_bg_reward' : 'cell_bg_normal', { size: CARD_SIZE }),
        picture('plate', 'want', { at: [-270, 4], size: [92, 92] }),
        progressBar('progress', { width: 300, progress: Math.min(1, has / count), at: [-48, -22] }),
        node('complete', { at: [256, 4], active: state === 'done' }, [], [picture('check', 'check', { scale: 1.8 })]),
        node(
          'reward',
          { at: [236, 4], active: state === 'ready' },
          [],
          [button('reward_btn', '领取', { size: 'S', width: 144 })],
        ),
        node(
          'invite',
          { at: [256, 2], active: state === 'waits' },
          [],
          [roundButton('invite_btn', 'sign-plus', { side: 66 })],
        ),
      ],
      true,
    ),
  res: ({ icon: shown }: Partial<Milestone> = {}, place: NodeProps = {}) =>
    layerOf('cell_reward_res', place, [thing('res_icon', shown)]),
  item: ({ icon: shown }: Partial<Milestone> = {}, place: NodeProps = {}) =>
    layerOf('cell_reward_item', place, [thing('item_icon', shown)]),
  text: ({ count = 1, has = 0, amount = 1 }: Partial<Milestone> = {}, place: NodeProps = {}) =>
    layerOf('cell_text', place, [
      text('progress_text', `${Math.min(has, count)}/${count}`, {
        ...type.number,
        size: 24,
        on: 'gold',
        at: [-48, -22],
      }),
      text('reward_count', String(amount), { ...type.amount, size: 28, at: [-250, -24] }),
    ]),
  prompt: ({ count }: Partial<Milestone> = {}, place: NodeProps = {}) =>
    layerOf('cell_prompt', place, [
      text(
        'invite_prompt',
        `请来 ${count ?? 1} 位朋友`,
        { ...type.name, size: 26, align: 'left', at: [-198, 24], width: 320 },
        // Example data has a fixed text, which an i18nLabel would replace. So only the prefab for the game has an
        // i18nLabel.
        count === undefined ? [part(i18nLabel, { i18nKey: 'invite_prompt', i18nParams: ['1'] })] : [],
      ),
    ]),
};

const thing = (name: string, shown: Milestone['icon']): NodeDraft =>
  node(name, { at: [-270, 6], size: [76, 76] }, [part(Sprite, shown ? { spriteFrame: shown } : {})]);

export interface ClubTask {
  readonly title?: string;
  readonly has?: number;
  readonly goal?: number;
  readonly big?: boolean;
}

/** A task of the players' club. `big` makes its row higher. */
export function clubTask(
  name: string,
  { title = '', has = 0, goal = 1, big = false }: ClubTask = {},
  place: NodeProps = {},
) {
  const size = [MILESTONE.width, big ? 136 : 118] as const;
  const bar = progressBar('progress', {
    width: 270,
    progress: has / goal,
    label: `${has}/${goal}`,
    labelName: 'progress_text',
    at: [-178, -22],
  });
  const children = [
    art.picture('cell_bg', has >= goal ? 'cell_bg_reward' : 'cell_bg_normal', { size }),
    text('dice', title, { ...type.name, size: 26, align: 'left', at: [-312, 24], width: 330 }),
    bar,
    node('reward_layout', { at: [80, 4] }, [
      part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 8 }),
    ]),
    node(
      'get',
      { at: [236, 4] },
      [],
      [
        button('reward_btn', '领取', {
          size: 'S',
          width: 144,
          labelName: 'get_text',
          color: has >= goal ? 'green' : 'grey',
        }),
      ],
    ),
    node('complete', { at: [256, 4], active: false }, [], [picture('check', 'check', { scale: 1.8 })]),
  ];
  return node(
    name,
    { ...place, size },
    [
      part(NodeHolder, { nodes: named(children) }),
      part(Opacity),
      part(AssetHolder, {
        sprites: [art.frame('cell_bg_reward'), art.frame('cell_bg_normal')],
        prefabs: [asset('prefab', `${folder}/res_icon`)],
      }),
    ],
    children,
  );
}

/** The explanation of invitations: three steps and a hint. */
const rules = (): NodeDraft => {
  const lines = ['把邀请发给朋友', '朋友第一次推开小屋的门', '人数到了，礼物就开'];
  const size = [560, 420] as const;
  return node(
    'rule_bg_btn',
    { size: [1600, 2600], active: false },
    [press()],
    [
      node('dim', { size: [1600, 2600] }, [
        sprite('white', { size: [1600, 2600] }, { tint: color.dim }),
        part(Opacity, { opacity: dimOpacity.popup }),
      ]),
      node(
        'rule_bg',
        { size },
        [...picture('', 'panel', { size }).parts],
        [
          text('rule_title', '怎么邀请', { ...type.heading, at: [0, 142] }),
          ...lines.flatMap((line, i) => [
            picture(`step_${i + 1}`, 'tag', { at: [-212, 62 - i * 76], size: [60, 52] }, {}, [
              text('number', String(i + 1), { ...type.number, size: 26, on: 'coral', color: color.white, at: [0, 4] }),
            ]),
            text(`line_${i + 1}`, line, { ...type.name, size: 26, align: 'left', at: [-164, 64 - i * 76], width: 380 }),
          ]),
          text('rule_hint', '自己的小号不算哦', { ...type.hint, at: [0, -156] }),
        ],
      ),
    ],
  );
};

/** A character on the lawn. The list covers its feet. */
const guest = (name: string, spine: string, x: number, y: number, scale: number, plays = 'NormalIdle1'): NodeDraft =>
  node(name, { at: [x, y], scale }, [part(Skeleton, { data: asset('spine', spine), defaultAnimation: plays })]);

/** A picture that is not in an atlas. */
const singlePicture = (name: 'party' | 'way', size: readonly [number, number], place: NodeProps): NodeDraft =>
  node(name, { ...place, size }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', `remote/-views/invite/textures/${name}/spriteFrame`) }),
  ]);

const LIST_TOP = 470;
const LIST_BOTTOM = 160;

const withWidget = (made: NodeDraft, fields: { top?: number; bottom?: number }): NodeDraft =>
  new NodeDraft(made.data, [...made.parts, part(Widget, { horizontalCenter: 0, ...fields })], made.children);

export interface Invitation {
  readonly came?: number;
  readonly steps?: readonly Milestone[];
}

export function invitation(name: string, { came = 0, steps = [] }: Invitation = {}): NodeDraft {
  const paper = [726, 1334 - LIST_TOP - LIST_BOTTOM] as const;
  const list = [MILESTONE.width, paper[1] - 48] as const;
  const middle = 667 - LIST_TOP - paper[1] / 2;
  const rowAt = (i: number): NodeProps => ({ at: [0, list[1] / 2 - MILESTONE.height * (i + 0.5)] });
  const content = node('content', { anchor: [0.5, 1], at: [0, list[1] / 2], size: list });
  const view = (inner: NodeDraft) =>
    node('view', { size: list }, [part(StencilMask), part(Widget, { top: 0, bottom: 0 })], [inner]);
  const table = withWidget(
    node(
      'scroll_view',
      { at: [0, 0], size: list },
      [
        part(ScrollView, { content, horizontal: false, vertical: true }),
        part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
      ],
      [view(content)],
    ),
    { top: 24, bottom: 24 },
  );
  const rows = [milestone.ui, milestone.res, milestone.text, milestone.prompt].flatMap((make) =>
    steps.map((step, i) => {
      const made = make({ ...step, has: came }, rowAt(i));
      if (step.state === 'done')
        for (const { type: kind, fields } of made.parts) if (kind === Opacity) Object.assign(fields, { opacity: 150 });
      return made;
    }),
  );
  const shown = withWidget(
    node(
      'sample',
      { size: list, active: steps.length > 0 },
      [part(StencilMask)],
      [node('rows', { size: list }, [part(Widget, { top: 0 })], rows)],
    ),
    { top: 24, bottom: 24 },
  );
  const clubList = node('circle_content', { anchor: [0.5, 1], at: [0, list[1] / 2], size: list }, [
    part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: 12 }),
  ]);
  const stretch = { top: LIST_TOP, bottom: LIST_BOTTOM };
  const sheet = (which: string, active: boolean, children: readonly NodeDraft[]) =>
    withWidget(node(which, { at: [0, middle], size: paper, active }, [], children), stretch);
  const choice = tabs('tabs', ['朋友', '圈子'], { width: 222, at: [0, 0] });
  for (const [i, which] of ['invite_btn', 'circle_btn'].entries()) {
    const tab = choice.children[i];
    if (!tab) continue;
    Object.assign(tab.data, { name: which });
    for (const side of tab.children)
      Object.assign(side.data, { name: side.data.name === 'selected' ? 'select_bg' : 'unselect_bg' });
  }
  const scene = withWidget(singlePicture('party', [1008, 720], { at: [0, 307] }), { top: 0 });
  const children = [
    backdrop('back', ...picture('', 'white', { size: [750, 1334] }, { tint: 0x58b34c }).parts),
    scene,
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
            art.picture('balloons', 'balloons', { at: [-206, -270] }),
            guest('friend_1', 'remote/tasknpcspine-j/NPC2', -254, -492, 0.96),
            guest('friend_2', 'remote/tasknpcspine-j/NPC3', 250, -492, 0.96),
            guest('host', 'gameassets/tasknpcspine-4/NPC1', 0, -500, 1.02),
            ribbon('title', '请朋友来玩', { at: [0, -80], width: 440 }),
            chip('came', `来了 ${came} 位朋友`, {
              words: true,
              icon: 'heart',
              labelName: 'came_label',
              at: [0, -160],
              width: 230,
              height: 44,
            }),
            roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
            helpButton('rule_btn', { at: [315, -62] }),
          ],
        ),
        node(
          'tab_line',
          { at: [0, 667 - LIST_TOP + 32], size: [660, 76], active: false },
          [part(Widget, { top: LIST_TOP - 70, horizontalCenter: 0 })],
          [choice],
        ),
        withWidget(singlePicture('way', [800, 200], { at: [0, -567] }), { bottom: 0 }),
        withWidget(
          node('mask_bg', { at: [0, middle], size: paper }, picture('', 'card', { size: paper }).parts),
          stretch,
        ),
        sheet('invite_tag', true, [table, shown]),
        sheet('task_tag', false, [
          withWidget(
            node(
              'circle_scroll',
              { size: list },
              [part(ScrollView, { content: clubList, horizontal: false, vertical: true })],
              [view(clubList)],
            ),
            { top: 24, bottom: 24 },
          ),
        ]),
        node(
          'foot',
          { at: [0, -667], size: [750, 0] },
          [part(Widget, { bottom: 0, horizontalCenter: 0 })],
          [
            button('share_btn', '邀请朋友', { size: 'L', width: 360, at: [0, 86] }),
            button('go_circle_btn', '去圈子', { size: 'L', width: 360, at: [0, 86], active: false }),
          ],
        ),
        icon('loading', 96, { active: false }, 'loading'),
      ],
    ),
    rules(),
  ];
  return screen(
    name,
    {
      assets: {
        prefabs: [
          'cell_ui',
          'cell_reward_res',
          'cell_reward_item',
          'cell_text',
          'cell_prompt',
          'circle_task_item',
          'circle_task_item_big',
        ].map((each) => asset('prefab', `${folder}/${each}`)),
      },
    },
    children,
  );
}
