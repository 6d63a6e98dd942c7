// The window that gives the player unlimited energy for some time.
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, node, part } from '#engine/prefab/builder';
import { hollow } from '../../../kit/panels';
import { icon, inline, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 700;
const at = within(630, HEIGHT);
const BOX_SIZE = { width: 534, height: 330 } as const;

const light = node('guang', { size: [900, 900] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);

export default dialog(
  'infinite_power_view',
  {
    title: '体力用不完',
    height: HEIGHT,
    options: { showMask: true },
    button: { name: 'ok_btn', label: '开始' },
  },
  [
    hollow('ground', { at: at(315, 262), size: [BOX_SIZE.width, BOX_SIZE.height] }),
    node(
      'mask',
      { at: at(315, 262), size: [BOX_SIZE.width, BOX_SIZE.height] },
      [
        part(StencilMask, {
          shapes: [{ kind: 'rect', x: -BOX_SIZE.width / 2, y: -BOX_SIZE.height / 2, ...BOX_SIZE, radius: 28 }],
        }),
      ],
      [picture('warm', 'white', { size: [BOX_SIZE.width, BOX_SIZE.height] }, { tint: 0xffc04d }), light],
    ),
    icon('bolts', 236, { at: at(315, 252) }, 'energies'),
    inline('minutes', 8, { at: at(315, 474) }, [
      text('time', '5.0', { ...type.number, size: 46 }),
      text('minutes_label', '分钟里，合成不费体力', { ...type.name, size: 30 }),
    ]),
  ],
);
