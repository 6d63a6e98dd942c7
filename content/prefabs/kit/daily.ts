// The page of the daily pass: rewards above, and today's tasks on a panel below.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { backdrop, squares } from './backdrop';
import { progressBar } from './bars';
import { button, helpButton, pay, press, roundButton } from './buttons';
import { chip, tag } from './marks';
import { ribbon } from './panels';
import { type Gift, LEVEL_ROW, rowGround, twoTracks } from './passes';
import { changeText } from './passScreen';
import { clock } from './people';
import { icon, picture } from './picture';
import { text, type } from './text';
import { named, screen } from './view';

const art = artOf('remote/-activity/-mainLineBp/passcard/textures/daily');
const trail = artOf('remote/-passCard/trail/textures/pass');
const folder = 'remote/-activity/-mainLineBp/passcard/prefab';
const fonts = 'remote/-activity/-mainLineBp/passcard/fonts';

export const TASK_ROW = { width: 686, height: 132, step: 144 } as const;

export interface TaskLook {
  /**
   * 1: a repeated task. When it is completed, a new one replaces it. 2: the last task, which is locked until nine
   * normal tasks are completed. 3: a normal task.
   */
  readonly kind?: 1 | 2 | 3;
  /**
   * What the task counts. 1: energy. 2: stars. 3: orders. 4: diamonds. 5: merges that create a certain item. 6: merges.
   */
  readonly detail?: 1 | 2 | 3 | 4 | 5 | 6;
  readonly words?: string;
  readonly has?: number;
  readonly goal?: number;
  readonly points?: number;
  /** Picture of the item that the task counts. */
  readonly thing?: Gift['icon'];
  readonly isLocked?: boolean;
}

export function taskRow(name: string, look: TaskLook = {}, place: NodeProps = {}): NodeDraft {
  const { kind = 3, detail = 3, words = '', has = 0, goal = 1, points = 10, thing, isLocked = false } = look;
  const size = [TASK_ROW.width, TASK_ROW.height] as const;
  const done = has >= goal;
  const bar = progressBar('progress', { width: 300, progress: has / goal, label: `${has}/${goal}`, at: [-52, -24] });
  const shown = thing ?? art.frame(`icon0${detail}`);
  const children = [
    art.picture('bg', `task_bg0${kind}`, { size }),
    node(
      'low_level_layer',
      { active: !isLocked },
      [],
      [
        picture('bottom', 'want', { at: [-280, 4], size: [92, 92] }),
        node('task_icon', { at: [-280, 5], size: [74, 74] }, [part(Sprite, { spriteFrame: shown })]),
        bar,
        trail.picture('glow', 'halo', { at: [196, 6], size: [120, 120], active: false }),
        node('award_icon', { at: [186, 6], size: [70, 70] }, [art.sprite('point', { size: [70, 70] })]),
      ],
    ),
    node(
      'label_layer',
      { active: !isLocked },
      [],
      [
        text('task_desc_label', words, { ...type.name, size: 26, align: 'left', at: [-202, 24], width: 330 }),
        text('award_label', `+${points}`, { ...type.number, size: 32, align: 'left', at: [224, 6] }),
      ],
    ),
    tag('again', '可重复', { at: [288, 50], width: 96, active: kind === 1 && !isLocked }),
    node('high_tag', { at: [288, 50], active: kind === 2 && !isLocked }, [], [tag('tag', '压轴', { width: 88 })]),
    node(
      'high_task_remind',
      { active: isLocked },
      [],
      [
        node('lock', { at: [-280, 4], size: [64, 64] }, [art.sprite('lock', { size: [64, 64] })]),
        text('remind_label', '完成九个任务，打开压轴任务', {
          ...type.name,
          size: 26,
          color: color.gold9,
          align: 'left',
          at: [-220, 4],
        }),
      ],
    ),
    node('time_box', { active: false }, [], [text('time', '', { ...type.least }), icon('clock', 30, {}, 'clock')]),
    node('mask_root', { size: [TASK_ROW.width - 8, TASK_ROW.height - 12], at: [0, 3], active: done }, [
      ...picture('', 'round', { size: [TASK_ROW.width - 8, TASK_ROW.height - 12] }, { tint: color.milk1 }).parts,
      part(Opacity, { opacity: 140 }),
    ]),
    node('mask_top', { active: false }),
    picture('confirm_btn', 'check', { at: [296, 4], scale: 1.5, active: done }),
  ];
  const sprites = ['task_bg01', 'task_bg02', 'task_bg03', 'icon01', 'icon02', 'icon03', 'icon04', 'icon06'] as const;
  return node(
    name,
    { ...place, size },
    [
      part(NodeHolder, { nodes: named(children) }),
      part(AssetHolder, {
        sprites: sprites.map((each) => art.frame(each)),
        fonts: ['normalTask', 'fixedTask', 'highLevelTask'].map((kind) => asset('font', `${fonts}/${kind}-export`)),
      }),
    ],
    children,
  );
}

export interface DailyShown {
  readonly time?: string;
  readonly level?: number;
  readonly has?: number;
  readonly needs?: number;
  readonly next?: Gift;
  readonly rows?: readonly NodeDraft[];
  readonly scrolled?: number;
  readonly tasks?: readonly TaskLook[];
  readonly finished?: number;
  readonly refresh?: string;
}

/** Initial height of the panel with the tasks. Its lowest 30 units are below the safe area. */
const PANEL_HEIGHT = 700;
const HIDDEN_HEIGHT = 30;

/** Stretches a node with its parent: the distances to the parent's upper and lower edges stay the same. */
const stretched = (top: number, bottom: number) => part(Widget, { top, bottom, mode: AlignMode.Always });
const disc = (name: string, tint: number, active = true) => picture(name, 'disc', { size: [20, 20], active }, { tint });
const tableView = () => part(QXTableView, { fillDirection: TableViewFillDirection.UpDown });

export function dailyScreen(name: string, shown: DailyShown = {}): NodeDraft {
  const { time = '28天', level = 1, has = 0, needs = 50, next, rows = [], scrolled = 0, tasks = [] } = shown;
  const { finished = 0, refresh = '09:41:20' } = shown;
  const header = node(
    'header',
    { at: [0, 667], size: [750, 0] },
    [part(Widget, { top: 0, horizontalCenter: 0 })],
    [
      node('host', { at: [-238, -262], scale: 0.92 }, [
        part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC4'), defaultAnimation: 'NormalIdle1' }),
      ]),
      ribbon('title', '小屋日常', { at: [0, -80], width: 420 }),
      clock('clock', '已结束', { at: [0, -164], scale: 1 }),
      roundButton('close_btn', 'sign-back', { at: [-315, -62] }),
      helpButton('idear_btn', { at: [315, -62] }),
    ],
  );
  changeText(header, 'time_label', time);
  const now = node(
    'now',
    { at: [0, 353], size: [726, 148] },
    [...picture('', 'card', { size: [726, 148] }).parts, part(Widget, { top: 240, horizontalCenter: 0 })],
    [
      trail.picture('flower', 'bloom', { at: [-284, 8], scale: 1.5 }),
      text('level_label', String(level), { ...type.number, size: 46, color: color.gold9, at: [-284, 12] }),
      node('goal_icon', { at: [-182, 30], size: [46, 46] }, [art.sprite('point', { size: [46, 46] })]),
      text('goal_label', `再得 ${needs - has} 个团子，就有新礼物`, {
        ...type.name,
        size: 26,
        align: 'left',
        at: [-152, 30],
        width: 316,
      }),
      progressBar('progress', {
        width: 372,
        height: 40,
        progress: has / needs,
        label: `${has}/${needs}`,
        labelName: 'exp_label',
        at: [-12, -24],
      }),
      text('finish_all_text', '全部完成', { ...type.name, at: [-12, -24], active: false }),
      text('get_all_text', '礼物都领完啦', { ...type.name, at: [-12, -24], active: false }),
      node(
        'next_gift',
        { at: [258, 16] },
        [],
        [
          trail.picture('halo', 'halo', { size: [236, 236] }),
          trail.picture('cell', 'gift-gold', { size: [140, 140] }),
          node('next_icon', { at: [0, 4], size: [100, 100] }, [part(Sprite, next ? { spriteFrame: next.icon } : {})]),
          text('next_amount', next?.amount && next.amount > 1 ? `×${next.amount}` : '', {
            ...type.amount,
            at: [38, -42],
          }),
          tag('next_tag', '下一份', { at: [0, 74], width: 112 }),
        ],
      ),
    ],
  );
  const [free = 0, paid = 0] = twoTracks.at;
  const headSize = [twoTracks.width, 76] as const;
  const heads = node(
    'heads',
    { at: [0, 231], size: [726, 76] },
    [part(Widget, { top: 398, horizontalCenter: 0 })],
    [
      node(
        'free_head',
        { at: [free, 0], size: headSize },
        [trail.sprite('head-free', { size: headSize })],
        [text('name', '免费', { ...type.name, on: 'mint', at: [0, 5] })],
      ),
      node(
        'pay_btn_node',
        { at: [paid, 0], size: headSize },
        [trail.sprite('head-gold', { size: headSize })],
        [
          text('name', '团子卡', { ...type.name, on: 'gold', at: [-62, 5] }),
          node(
            'pay_btn',
            { at: [70, 4], size: [116, 48], touch: [300, 88] },
            [...picture('', 'pill', { size: [116, 48] }).parts, pay()],
            [text('price', '￥18', { ...type.number, size: 28, at: [0, 2] })],
          ),
        ],
      ),
      node(
        'pass_buy03',
        { at: [paid, 0], size: headSize, active: false },
        [trail.sprite('head-gold', { size: headSize })],
        [text('name', '已开通', { ...type.name, on: 'gold', at: [0, 5] })],
      ),
    ],
  );
  const LIST_HEIGHT = 1334 - 474;
  const size = [LEVEL_ROW.width, LIST_HEIGHT] as const;
  const height = Math.max(LIST_HEIGHT, rows.length * LEVEL_ROW.height + 150);
  const top = { anchor: [0.5, 1], at: [0, LIST_HEIGHT / 2 + scrolled], size: [LEVEL_ROW.width, height] } as const;
  const content = node('content', top, [], rows);
  const grounds = node(
    'content_bg',
    top,
    [],
    rows.map((_, i) =>
      node(
        `ground_${i}`,
        { at: [0, -LEVEL_ROW.height * (i + 0.5)] },
        [],
        [rowGround('ground', i % 2 ? 'odd' : 'even', twoTracks)],
      ),
    ),
  );
  const list = node(
    'scroll_view',
    { at: [0, -237], size },
    [
      part(ScrollView, { content, horizontal: false, vertical: true }),
      tableView(),
      // The list ends behind the panel with the tasks, so that no gap is visible at the panel's rounded corners.
      part(Widget, { top: 474, bottom: PANEL_HEIGHT - HIDDEN_HEIGHT - 40, horizontalCenter: 0 }),
    ],
    [node('view', { size }, [part(StencilMask), stretched(0, 0)], [grounds, content])],
  );
  const taskSize = [700, PANEL_HEIGHT - 117 - HIDDEN_HEIGHT] as const;
  const taskTop = {
    anchor: [0.5, 1],
    at: [0, taskSize[1] / 2],
    size: [700, Math.max(taskSize[1], tasks.length * TASK_ROW.step)],
  } as const;
  const taskContent = node(
    'task_content',
    taskTop,
    [],
    tasks.map((task, i) => taskRow(`task_${i + 1}`, task, { at: [0, -TASK_ROW.step * (i + 0.5)] })),
  );
  const nine = node(
    'nine',
    { at: [-60, 0], size: [250, 28] },
    [],
    Array.from({ length: 9 }, (_, i) =>
      node(
        `step_${i + 1}`,
        { at: [(i - 4) * 27, 0] },
        [],
        [disc('open', 0xe9bc84), disc('done', 0x57c13c, i < finished)],
      ),
    ),
  );
  // The panel with the tasks. Its origin is the middle of its upper edge. Code moves the panel and changes its height.
  const sheet = node(
    'task_containers',
    { anchor: [0.5, 1], at: [0, PANEL_HEIGHT - HIDDEN_HEIGHT - 667], size: [750, PANEL_HEIGHT] },
    [part(Widget, { bottom: -HIDDEN_HEIGHT, horizontalCenter: 0 })],
    [
      node('paper', { anchor: [0.5, 1], size: [766, PANEL_HEIGHT + HIDDEN_HEIGHT] }, [
        ...picture('', 'panel', { size: [766, PANEL_HEIGHT + HIDDEN_HEIGHT] }).parts,
        part(BlockInput),
        stretched(0, -HIDDEN_HEIGHT),
      ]),
      node(
        'get_all_node',
        { at: [278, 32], active: false },
        [],
        [button('get_all_btn', '全部领取', { size: 'S', width: 156 })],
      ),
      node(
        'arrow_touch',
        { at: [0, 8], size: [120, 56], touch: [220, 88] },
        [...picture('', 'tag', { size: [120, 56] }).parts, press()],
        [node('arrow', { at: [0, 4], size: [44, 44] }, [art.sprite('arrow_up', { size: [44, 44] })])],
      ),
      node(
        'title_line',
        { at: [0, -68] },
        [],
        [
          text('today', '今日任务', { ...type.heading, align: 'left', at: [-330, 0] }),
          nine,
          chip('refresh', refresh, { icon: 'clock', labelName: 'refresh_label', at: [246, 0], width: 170 }),
        ],
      ),
      node(
        'ScrollView',
        { at: [0, -117 - taskSize[1] / 2], size: taskSize },
        [
          part(ScrollView, { content: taskContent, horizontal: false, vertical: true }),
          tableView(),
          stretched(117, HIDDEN_HEIGHT),
        ],
        [node('view', { size: taskSize }, [part(StencilMask), stretched(0, 0)], [taskContent])],
      ),
    ],
  );
  const children = [
    backdrop('back', art.sprite('ground', { size: [750, 1334] })),
    squares(),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        header,
        list,
        heads,
        now,
        sheet,
        node('max_high_node', { at: [0, 265] }, [part(Widget, { top: 402 })]),
        node('max_down_node', { at: [0, -643] }, [part(Widget, { bottom: 24 })]),
      ],
    ),
  ];
  return screen(
    name,
    {
      options: { showSnapshot: true, destroyWhenClose: true },
      assets: {
        prefabs: ['item', 'bgitem', 'bgitem2', 'taskItem'].map((each) => asset('prefab', `${folder}/${each}`)),
        sprites: [art.frame('arrow_up')],
      },
    },
    children,
  );
}
