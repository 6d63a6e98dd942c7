import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';

/** A viewer's comment that floats over the video. Code chooses one of many pictures. */
export default node('floating_text', { anchor: [0, 0.5] }, [part(Sprite, { sizeMode: SpriteSize.Raw })]);
