import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { node, of, part } from '#engine/prefab/builder';
import { CommonRewardItem } from '#shell/rewards/CommonRewardItem';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const GROUND = { size: [144, 144] } as const;
const image = icon('image', 104, { at: [0, 8] });
const value = text('value', '×10', { ...type.amount, size: 32, at: [0, -54] });

export default node(
  'common_reward_Item',
  { size: [120, 120] },
  [part(CommonRewardItem, { value: of(value, Label), image: of(image, Sprite) })],
  [node('ground', GROUND, [sprite('reward', GROUND)]), image, value],
);
