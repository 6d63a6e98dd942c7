import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';

/** The wall of the kiosk above the board, with flags and a window. */
export default node('wall', { size: [750, 340] }, [
  part(Sprite, {
    sizeMode: SpriteSize.Custom,
    spriteFrame: asset('spriteFrame', atlasFrame('remote/-theme/picnic/textures/wall', 'wall')),
  }),
  part(Widget, { top: 112, mode: AlignMode.Always }),
]);
