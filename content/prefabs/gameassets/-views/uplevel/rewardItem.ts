import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { rewardCell } from '../../../kit/rewards';

const cell = rewardCell('rewardItem', { title: '栗子', size: [162, 160] });

/** One item that a level pays. */
export default node('rewardItem', cell.data, [...cell.parts, part(Opacity)], cell.children);
