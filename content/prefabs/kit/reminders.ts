// Two windows that ask the player to subscribe to reminders. `reminderWindow` lists all kinds of reminders,
// `reminderQuestion` asks for one kind after the other.
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { artOf } from './art';
import { button } from './buttons';
import { bubble } from './marks';
import { card } from './panels';
import { icon } from './picture';
import { grid, within } from './place';
import { numberedReward } from './rewards';
import { text, type } from './text';
import { dialog } from './view';

const art = artOf('remote/-views/subscribe/textures/subscribe');

const CELL_SIZE = [198, 250] as const;
const kinds = [
  ['power', '体力满了', 'power'],
  ['gift', '每日礼物', 'gift'],
  ['box', '箱子开了', 'box'],
  ['activity_open', '活动开门', 'opens'],
  ['activity_over', '活动收摊', 'closes'],
  ['version', '小屋翻新', 'version'],
] as const;

/**
 * A kind of reminder. The picture "label_..." is not part of the button, because it stays visible when the button is
 * hidden.
 */
const kind = (
  [name, title, shown]: (typeof kinds)[number],
  at: readonly [number, number],
  isDone: boolean,
): NodeDraft =>
  card(`cell_${name}`, { at, size: CELL_SIZE }, [
    art.picture('picture', shown, { at: [0, 52], scale: 0.94 }),
    text('name', title, { ...type.name, size: 26, at: [0, -18], width: 170 }),
    button(`btn_${name}`, '', { size: 'S', width: 150, color: 'blue', at: [0, -76], active: !isDone }),
    art.picture(`label_${name}`, isDone ? 'done_01' : 'subscribe', { at: [0, -71] }),
  ]);

const friend = (name: string, spine: string, at: readonly [number, number]): NodeDraft =>
  node(name, { at, scale: 1.06 }, [part(Skeleton, { data: asset('spine', spine), defaultAnimation: 'NormalIdle1' })]);

const HEIGHT = 866;

/** The window with all kinds of reminders. In example data, the first `done` kinds are subscribed. */
export function reminderWindow(name: string, done = 0): NodeDraft {
  const at = within(space.wide, HEIGHT);
  const places = grid(3, 2, CELL_SIZE, 14);
  const [, middle] = at(0, 350);
  return dialog(
    name,
    {
      title: '叫我回来',
      height: HEIGHT,
      width: space.wide,
      ribbonWidth: 420,
      assets: { sprites: [art.frame('done_01'), art.frame('subscribe')], atlas: [art.atlas] },
      behind: [friend('caller', 'remote/tasknpcspine-j/NPC5', at(120, 66))],
    },
    [
      ...kinds.map((each, i) => {
        const [x = 0, y = 0] = places[i] ?? [];
        return kind(each, [x, y + middle], i < done);
      }),
      button('subscribe_all', '全都提醒我', { size: 'L', width: 360, at: at(351, 752) }),
      text('all_taken', '都记下啦，到时候叫你', { ...type.heading, at: at(351, 746), active: false }),
      bubble('rewardSprite', { width: 138, height: 72, tail: -30, at: at(560, 690) }, [
        icon('rewardIcon', 50, { at: [-34, 3] }, 'res_2'),
        text('rewardLabel', '50', { ...type.number, size: 32, color: color.ink9, at: [26, 3], width: 66 }),
      ]),
    ],
  );
}

const QUESTION_HEIGHT = 660;

export function reminderQuestion(name: string): NodeDraft {
  const at = within(space.popup, QUESTION_HEIGHT);
  return dialog(
    name,
    {
      title: '叫我回来',
      height: QUESTION_HEIGHT,
      ribbonWidth: 380,
      behind: [friend('caller', 'remote/tasknpcspine-j/NPC5', at(92, 48))],
      button: { name: 'subscribe_all', label: '提醒我' },
    },
    [
      text('text_0', '体力满了、活动开门，\n我们第一个告诉你。', {
        ...type.heading,
        size: 30,
        at: at(315, 136),
        width: 500,
        wraps: true,
      }),
      text('text_1', '还差一点点：\n全都答完，礼物就是你的。', {
        ...type.heading,
        size: 30,
        at: at(315, 136),
        width: 500,
        wraps: true,
        active: false,
      }),
      node(
        'rewardNode',
        { at: at(315, 346) },
        [],
        (['res_1', 'res_2'] as const).map((shown, i) => numberedReward(i, shown, 'x50', { at: [(i - 0.5) * 186, 0] })),
      ),
    ],
  );
}
