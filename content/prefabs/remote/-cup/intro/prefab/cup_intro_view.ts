import { asset, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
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
  ['bell', 'res_18', '合成订单要的东西', '每张订单都给杯星'],
  ['res_18', 'home', '用杯星布置小屋', '布置得越多，新东西越多'],
  ['bell', 'trophy', '交出最后一张大单', '赶在时间到前，奖杯归你'],
] as const;

const level = steps.map(([from, to, first, second], i) =>
  hollow(`step_${i + 1}`, { size: [606, 186], at: [0, 230 - i * 200] }, [
    picture('from', from, { at: [-246, 0], size: [84, 84] }),
    picture('arrow', 'sign-next', { at: [-192, 0], size: [48, 48] }, { tint: color.wood5 }),
    picture('to', to, { at: [-126, 0], size: [112, 112] }),
    text('first', first, { ...type.name, size: 30, align: 'left', at: [-54, 24] }),
    text('second', second, { ...type.body, align: 'left', at: [-54, -26] }),
  ]),
);

/** The rules of cups, and the achievements of the event's cup. */
export default dialog(
  'cup_intro_view',
  {
    title: '怎么赢',
    height: HEIGHT,
    width: 702,
    hasStatusBar: true,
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
    node(
      'level_task_container',
      { active: false },
      [],
      [...level, text('hint', '时间到了还能再来，布置好的都在', { ...type.hint, size: 26, at: [0, -304] })],
    ),
    text('foot', '在这里做的，才算数', { ...type.hint, size: 26, at: [0, 100 - HEIGHT / 2], active: false }),
    button('go_btn', '去合成', { size: 'L', width: 360, at: [0, 92 - HEIGHT / 2] }),
  ],
);
