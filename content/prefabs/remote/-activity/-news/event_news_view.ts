import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, dimOpacity } from '#framework/constants/style';
import { press } from '../../../kit/buttons';
import { ribbon } from '../../../kit/panels';
import { icon, picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const FULL_SCREEN_SIZE = [1600, 2400] as const;

/** A notice about a live event, above any page. "ground" is the dark layer behind a notice that needs a tap. */
export default screen('event_news_view', { options: { showMask: false, viewLayer: ViewLayer.Top } }, [
  node('ground', { size: FULL_SCREEN_SIZE, active: false }, [
    ...picture('', 'white', { size: FULL_SCREEN_SIZE }, { tint: color.dim }).parts,
    part(Opacity, { opacity: dimOpacity.popup }),
    part(BlockInput),
    press(),
  ]),
  node(
    'news',
    { at: [0, 120] },
    [part(Opacity)],
    [
      node('rays', { size: [900, 900], active: false }, [
        part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
      ]),
      picture('glow', 'glow', { size: [520, 520] }, { tint: color.gold3 }),
      icon('picture', 240, { at: [0, 24] }),
      // The character stands on the ribbon, because its origin is between its feet.
      node('figure', { at: [0, -96], scale: 1.3, active: false }, [part(Skeleton)]),
      ribbon('banner', '气球狂欢开始啦', { at: [0, -150], width: 600, labelName: 'words' }),
    ],
  ),
  text('go_on', '点一下继续', { ...type.body, size: 28, on: 'blue', at: [0, -190], active: false }),
]);
