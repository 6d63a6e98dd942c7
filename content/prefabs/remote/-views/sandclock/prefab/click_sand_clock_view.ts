import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { lookUp } from '../../../../kit/cells';
import { hollow } from '../../../../kit/panels';
import { icon, picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const items = artOf('remote/-merge/init/icon_merge_items');
const HEIGHT = 590;
const SIZE = [534, 304] as const;
const at = within(630, HEIGHT)(315, 236);
const time = [
  text('time_label', '29分59秒', type.heading),
  text('over_label', '时间到了', { ...type.heading, active: false }),
];
const glow = (name: string) => picture(name, 'glow', { at: [0, 44], size: [340, 280] });

/**
 * The window about sand clocks. It explains the player's first sand clock, or shows the remaining time of a running
 * one.
 */
export default dialog(
  'click_sand_clock_view',
  { title: '沙漏', height: HEIGHT, button: { name: 'ok_btn', label: '好的' }, options: { destroyWhenClose: true } },
  [
    node(
      'first',
      { at, size: SIZE },
      [],
      [
        hollow('first_card', { size: SIZE }, [
          glow('first_glow'),
          icon('icon_sandclock', 170, { at: [0, 44] }),
          text('first_text', '用上它，篮子就不会空', { ...type.name, at: [0, -76], width: 500 }),
          text('first_hint', '体力照常花，时间到了再休息', { ...type.hint, at: [0, -120], width: 500 }),
        ]),
      ],
    ),
    node(
      'second',
      { at, size: SIZE, active: false },
      [],
      [
        hollow('second_card', { size: SIZE }, [
          glow('second_glow'),
          items.picture('running', 'prop/item_prop_231b', { at: [0, 54], size: [150, 150] }),
          node('time', { at: [0, -64], size: [500, 60] }, [lookUp(time)], time),
          text('second_hint', '这段时间，篮子不会空', { ...type.hint, at: [0, -116], width: 500 }),
        ]),
      ],
    ),
  ],
);
