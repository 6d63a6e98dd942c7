// Two windows: the new daily tasks, and the greeting after several days of absence.
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { artOf } from './art';
import { button } from './buttons';
import { TASK_ROW, type TaskLook, taskRow } from './daily';
import { chip } from './marks';
import { hollow, ribbon } from './panels';
import { within } from './place';
import { text, type } from './text';
import { dialog, screen } from './view';

const daily = artOf('remote/-activity/-mainLineBp/passcard/textures/daily');
const HEIGHT = 1020;
const at = within(702, HEIGHT);

export function newTasks(name: string, tasks: readonly TaskLook[] = [], time = '23:59:59'): NodeDraft {
  const size = [630, 700] as const;
  const step = TASK_ROW.step * 0.9;
  const content = node(
    'task_content',
    { anchor: [0.5, 1], at: [0, size[1] / 2], size: [size[0], Math.max(size[1], tasks.length * step)] },
    [],
    tasks.map((task, i) => taskRow(`task_${i + 1}`, task, { at: [0, -step * (i + 0.5)], scale: 0.9 })),
  );
  return dialog(
    name,
    {
      title: '新的一天',
      height: HEIGHT,
      width: 702,
      ribbonWidth: 420,
      closes: false,
      options: { destroyWhenClose: true },
      assets: { prefabs: [asset('prefab', 'remote/-activity/-mainLineBp/passcard/prefab/taskItem')] },
      behind: [
        node('friend', { at: at(116, 64), scale: 1.06 }, [
          part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC4'), defaultAnimation: 'NormalIdle1' }),
        ]),
      ],
    },
    [
      text('heading', '今天的团子在这里', { ...type.heading, align: 'left', at: at(44, 112), width: 380 }),
      chip('clock', time, { icon: 'clock', labelName: 'time_label', width: 170, at: at(568, 112) }),
      node(
        'scroll_view',
        { at: at(351, 508), size },
        [
          part(ScrollView, { content, horizontal: false, vertical: true }),
          part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
        ],
        [node('view', { size }, [part(StencilMask)], [content])],
      ),
      button('btn_close', '开始吧', { size: 'L', width: 360, at: at(351, 926) }),
    ],
  );
}

/** The greeting after several days of absence. It says that today's tasks give more points. */
export const welcomeBack = (name: string): NodeDraft =>
  screen(
    name,
    { options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false, destroyWhenClose: true } },
    [
      node('rays', { at: [0, 130], size: [1500, 1500] }, [
        part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
      ]),
      node('friend', { at: [0, -40] }, [
        part(Skeleton, { data: asset('spine', 'remote/-passCard/remind/spine/Snack'), defaultAnimation: 'idle' }),
      ]),
      ribbon('title', '好久不见', { at: [0, -112] }),
      hollow('double', { at: [0, -262], size: [560, 140] }, [
        node('point', { at: [-204, 4], size: [92, 92] }, [daily.sprite('point', { size: [92, 92] })]),
        text('times', '×2', { ...type.number, size: 64, color: color.white, on: 'gold', at: [-104, 2] }),
        text('words', '落下的都能补上，\n今天团子翻倍', {
          ...type.name,
          size: 26,
          align: 'left',
          at: [-36, 40],
          width: 292,
          wraps: true,
        }),
      ]),
      button('go', '去看看', { size: 'L', width: 360, at: [0, -420] }),
      node('mask', { size: [2400, 3200] }, [part(Button), part(BlockInput)]),
    ],
  );
