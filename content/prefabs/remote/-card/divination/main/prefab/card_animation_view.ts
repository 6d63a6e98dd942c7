import { BlockInput } from '#engine/components/BlockInput';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { screen } from '../../../../../kit/view';

/** The curtain that covers the screen when the player enters or leaves the page of card wishes. */
export default screen(
  'card_animation_view',
  { options: { viewLayer: ViewLayer.Top, showMask: false, hideWhenClickMask: false } },
  [
    node('curtain', {}, [part(Skeleton, { data: asset('spine', 'remote/-card/divination/main/spine/curtain') })]),
    node('mask', { size: [2400, 3200], active: false }, [part(BlockInput)]),
  ],
);
