import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';

const THINGS = 'remote/-theme/picnic/textures/things';

/** Returns a square picture beside the board. `side` is its width and height. */
const lying = (name: AtlasFrames[typeof THINGS], x: number, y: number, side: number) =>
  node(name, { at: [x, y], size: [side, side] }, [
    part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: asset('spriteFrame', atlasFrame(THINGS, name)) }),
  ]);

/** Things on the picnic cloth beside the board, visible on wide screens. */
export default node(
  'beside',
  {},
  [],
  [
    lying('hat', -436, 150, 112),
    lying('beetle', -410, 30, 46),
    lying('leaf', -434, -330, 68),
    lying('blossom', 424, 176, 60),
    lying('sandwich', 436, -160, 108),
    lying('blossom', 418, -260, 44),
  ],
);
