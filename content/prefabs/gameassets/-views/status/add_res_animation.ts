// Icons of a resource that move over the screen, for example to the status bar.
import { Sprite } from '#engine/components/Sprite';
import { asset, componentOf, node, part } from '#engine/prefab/builder';
import { AddResAnimation } from '#shell/status/AddResAnimation';
import { frame, icon } from '../../../kit/picture';

const icons = Array.from({ length: 12 }, (_, i) => icon(`coin${i || ''}`, 64, { active: false }, 'res_0'));
const pictures = ['res_0', 'res_1', 'res_2', 'res_3', 'res_4', 'res_15', 'res_18', 'res_19', 'res_28'] as const;

export default node(
  'add_res_animation',
  {},
  [
    part(AddResAnimation, {
      resSpriteFrames: pictures.map(frame),
      resSprites: icons.map((each) => componentOf(each, Sprite)),
      customizeResAnimations: [asset('prefab', 'gameassets/-views/status/bf_animation')],
    }),
  ],
  icons,
);
