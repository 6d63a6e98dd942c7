import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, node, part } from '#engine/prefab/builder';
import { PopIn } from '#framework/widgets/PopIn';
import { CommonRewardItem } from '#shell/rewards/CommonRewardItem';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const GROUND_PLACE = { size: [174, 174] } as const;
const image = icon('image', 116, { at: [0, 12] });
const value = text('value', '×10', { ...type.amount, size: 36, at: [0, -56], width: 150 });

export default node(
  'common_reward_Item',
  { size: [120, 120] },
  [part(CommonRewardItem, { value: componentOf(value, Label), image: componentOf(image, Sprite) }), part(PopIn)],
  [node('ground', GROUND_PLACE, [sprite('reward', GROUND_PLACE)]), image, value],
);
