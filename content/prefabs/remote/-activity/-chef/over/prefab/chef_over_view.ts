import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 668;
const at = within(630, HEIGHT);

/** The window after the end of the chef event. It exchanges the remaining kitchen energy for stars. */
export default dialog('chef_over_view', { title: '后厨打烊啦', height: HEIGHT, options: { destroyWhenClose: true } }, [
  hollow('stage', { at: at(315, 210), size: [534, 250] }, [
    picture('shine', 'glow', { size: [400, 260], at: [0, 0] }, { tint: color.gold3 }),
    node('cook', { at: [0, -112], scale: 0.86 }, [
      part(Skeleton, { data: asset('spine', 'remote/-activity/-chef/exchange/spine/cook'), defaultAnimation: 'idle1' }),
    ]),
  ]),
  icon('flame', 88, { at: at(142, 404) }, 'res_28'),
  text('power_Label', '×37', { ...type.number, size: 46, align: 'left', at: at(190, 404), width: 110 }),
  picture('arrow', 'sign-next', { at: at(324, 404), size: [48, 48] }, { tint: color.ink5 }),
  icon('star_icon', 96, { at: at(404, 404) }, 'res_0'),
  text('num_Label', '×8', {
    ...type.number,
    size: 54,
    color: color.gold9,
    align: 'left',
    at: at(456, 404),
    width: 110,
  }),
  text('words', '剩下的火力，都换成星星送给你', { ...type.body, at: at(315, 476) }),
  button('get_reward', '收下', { size: 'L', width: 360, at: at(315, HEIGHT - 82) }),
]);
