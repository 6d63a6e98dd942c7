import { asset, node } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { button } from '../../../../kit/buttons';
import { tabs } from '../../../../kit/choices';
import { scroll } from '../../../../kit/lists';
import { chip } from '../../../../kit/marks';
import { hollow } from '../../../../kit/panels';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 980;

const steps = [
  ['合成订单要的东西', '每张订单都给杯星'],
  ['用杯星布置小屋', '布置得越多，新东西越多'],
  ['交出最后一张大单', '七天以内，奖杯就是你的'],
] as const;

const level = steps.map(([first, second], i) =>
  hollow(`step_${i + 1}`, { size: [590, 168], at: [0, 220 - i * 186] }, [
    picture('number', 'level', { at: [-232, 0], size: [84, 84] }, {}, [
      text('count', String(i + 1), { ...type.number, size: 40, color: color.wood7 }),
    ]),
    text('first', first, { ...type.name, size: 30, align: 'left', at: [-164, 26] }),
    text('second', second, { ...type.body, align: 'left', at: [-164, -26] }),
  ]),
);

/** How a cup is won, and what can be achieved in that of the event. */
export default dialog(
  'cup_intro_view',
  {
    title: '夺杯手册',
    height: HEIGHT,
    width: 702,
    assets: { prefabs: [asset('prefab', 'remote/-cup/intro/prefab/achieve_cell')] },
  },
  [
    node(
      'achieve_select',
      {},
      [],
      [
        tabs('select_group', ['成就', '玩法'], { width: 200, at: [-110, HEIGHT / 2 - 96] }),
        chip('countdown_container', '5天23时', {
          icon: 'clock',
          labelName: 'countdown_label',
          width: 190,
          at: [206, HEIGHT / 2 - 100],
        }),
      ],
    ),
    node(
      'achieve_task_container',
      {},
      [],
      [scroll('table_view', { size: [640, 640], at: [0, 26], gap: 12, padding: 6 })],
    ),
    node('level_task_container', { active: false }, [], [...level]),
    button('go_btn', '去合成', { size: 'L', width: 360, at: [0, 92 - HEIGHT / 2] }),
  ],
);
