import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { press } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { icon, picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const art = artOf('remote/-activity/-scratch/main/textures/card');
const SIZE = [144, 136] as const;

const children = [
  art.picture('found', 'bg_1', { size: SIZE }),
  art.picture('prize', 'prize', { at: [0, -1], scale: 0.86 }),
  icon('reward', 88, { at: [0, 2] }),
  text('count', '×2', { ...type.amount, size: 32, at: [34, -38] }),
  picture('light', 'glow', { size: [220, 210] }),
  art.picture('cover', 'item_top_1', { size: SIZE }),
];

/** A cell of the scratch card: the reward, and the cover in front of it. */
export default node('scratch_item', { size: SIZE }, [part(Sprite), press(), lookUp(children)], children);
