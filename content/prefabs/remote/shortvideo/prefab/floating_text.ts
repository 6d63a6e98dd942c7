import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';

/** A character's line that moves across the cover of the short video. It is a picture, which code chooses at random. */
export default node('floating_text', { anchor: [0, 0.5] }, [part(Sprite, { sizeMode: SpriteSize.Raw })]);
