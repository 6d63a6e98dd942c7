import { node } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { inline, picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');

/** A message about new dice, above the board. It does not block touches. */
export default screen('christmas_tips_view', { options: { showMask: false, viewLayer: ViewLayer.Top } }, [
  node(
    'tips',
    { at: [0, 100] },
    [],
    [
      picture('pill', 'ribbon', { size: [480, 110], at: [0, -10] }),
      inline('told', 12, { at: [0, 2] }, [
        text('words', '雪花冻成骰子', { ...type.heading, size: 30, on: 'coral', color: color.white }),
        art.picture('die', 'die_blue', { size: [60, 72] }),
        text('dice_count', '+1', { ...type.number, size: 40, on: 'coral', color: color.white }),
      ]),
    ],
  ),
]);
