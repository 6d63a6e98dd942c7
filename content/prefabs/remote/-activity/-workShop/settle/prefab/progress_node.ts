import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { lookUp } from '../../../../../kit/cells';
import { text, type } from '../../../../../kit/text';

const art = artOf('remote/-activity/-workShop/settle/texture');
const children = [
  node('bg', { size: [54, 60] }, [part(Sprite, { spriteFrame: art.frame('level_bg_normal'), atlas: art.atlas })]),
  text('level', '12', { ...type.number, size: 26, on: 'amount', color: 0xffffff, at: [0, 5], width: 46 }),
  node('icon_power', { at: [0, 68], size: [68, 68] }, [part(Sprite)]),
  text('power_reward', '15', { ...type.amount, size: 28, at: [22, 42] }),
];

/** A reward on the progress bar. The number below the reward says how many orders the player must complete for it. */
export default node('progress_node', { size: [60, 130] }, [lookUp(children)], children);
