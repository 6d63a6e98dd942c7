import { atlasFrame } from '#engine/assets/formats';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { orderWidth } from '#tasks/cells/cellSize';
import { button, press, touch } from '../../../kit/buttons';
import { chip } from '../../../kit/marks';
import { orderWith } from '../../../kit/orders';
import { text, type } from '../../../kit/text';

const ATLAS = 'gameassets/-views/task-3/textures/task_texture';
const WIDTH = orderWidth(3);

/** The last order of a cup, with the trophy behind its card and the remaining time below. */
export default orderWith(
  'cup_limit_task_bottom',
  [
    node(
      'countdown_container',
      { at: [0, -64], scale: 0.9 },
      [],
      [chip('countdown_bg', '6天23时', { icon: 'clock', labelName: 'countdown', width: 172 })],
    ),
    text('end', '时间到了', { ...type.name, color: color.ink5, at: [0, 8], active: false }),
    button('restart_btn', '再来一次', { size: 'S', width: WIDTH - 24, at: [0, -60], active: false }),
    node('click_btn', { ...touch, at: [60 - WIDTH / 2, 80], size: [120, 110] }, [press()]),
  ],
  [
    node('content', { at: [66 - WIDTH / 2, 88], size: [116, 116] }, [
      part(Sprite, {
        spriteFrame: asset('spriteFrame', atlasFrame(ATLAS, 'cup_limit_1450001')),
        atlas: asset('spriteAtlas', ATLAS),
      }),
    ]),
  ],
);
