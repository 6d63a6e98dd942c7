import { Sprite } from '#engine/components/Sprite';
import { componentOf, node, part } from '#engine/prefab/builder';
import { ButterFlyAnimation } from '#shell/status/ButterFlyAnimation';
import { artOf } from '../../../kit/art';
import { butterflyParts, WINGS } from '../../../kit/butterfly';

const { frame } = artOf('gameassets/-views/status/textures/status');
const [left, right, center] = butterflyParts(frame);
const { plain, colourful } = WINGS;

/** A butterfly that can replace an icon of `add_res_animation`. */
export default node(
  'bf_animation',
  { scale: 1.1 },
  [
    part(ButterFlyAnimation, {
      leftSprite: componentOf(left, Sprite),
      centerSprite: componentOf(center, Sprite),
      rightSprite: componentOf(right, Sprite),
      normalLeftSpriteFrame: frame(plain[0]),
      normalCenterSpriteFrame: frame(plain[1]),
      normalRightSpriteFrame: frame(plain[2]),
      colorfulLeftSpriteFrame: frame(colourful[0]),
      colorfulCenterSpriteFrame: frame(colourful[1]),
      colorfulRightSpriteFrame: frame(colourful[2]),
    }),
  ],
  [left, right, center],
);
