// The picture of an item that moves to its target.
import { GetPropAnimation } from '#common/rewards/GetPropAnimation';
import { Sprite } from '#engine/components/Sprite';
import { componentOf, node, part } from '#engine/prefab/builder';
import { icon } from '../../../kit/picture';

const shown = icon('icon', 96);

export default node('get_prop_animation', {}, [part(GetPropAnimation, { icon: componentOf(shown, Sprite) })], [shown]);
