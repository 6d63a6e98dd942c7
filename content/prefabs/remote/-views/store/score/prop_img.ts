import { Sprite } from '#engine/components/Sprite';
import { componentOf, node, part } from '#engine/prefab/builder';
import { RewardImage } from '#shell/rewards/RewardImage';
import { icon } from '../../../../kit/picture';

const image = icon('image', 128);

export default node('prop_img', {}, [part(RewardImage, { image: componentOf(image, Sprite) })], [image]);
