import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../kit/art';
import { inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const art = artOf('remote/-activity/-workShop/settle/texture');

/** A short message about a completed order. It does not block touches. */
export default screen('workshop_tips_view', { options: { showMask: false, viewLayer: ViewLayer.Top } }, [
  node(
    'tips',
    { at: [0, 100] },
    [],
    [
      picture('pill', 'ribbon', { size: [430, 110], at: [0, -10] }),
      inline('told', 10, { at: [0, 2] }, [
        text('words', '第', { ...type.heading, on: 'coral', color: color.white }),
        text('order_count', '12', { ...type.number, size: 50, on: 'coral', color: color.white }),
        text('words_2', '单完成', { ...type.heading, on: 'coral', color: color.white }),
        node('cog', { size: [62, 62] }, [part(Sprite, { spriteFrame: art.frame('res_icon'), atlas: art.atlas })]),
        text('reward_count', '+2', { ...type.number, size: 38, on: 'coral', color: color.white }),
      ]),
    ],
  ),
]);
