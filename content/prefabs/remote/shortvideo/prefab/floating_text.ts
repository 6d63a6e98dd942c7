import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';

/** What a viewer says; code shows one of many. */
export default node('floating_text', { anchor: [0, 0.5] }, [part(Sprite, { sizeMode: SpriteSize.Raw })]);
