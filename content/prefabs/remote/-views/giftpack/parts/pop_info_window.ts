// The bubble above a random reward. It shows the smallest and the largest possible amount.

import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { lookUp } from '../../../../kit/cells';
import { bubble } from '../../../../kit/marks';

const words = node('info_label', { size: [300, 72], at: [0, 4] }, [
  part(RichText, { text: '里面有 2 到 6 个，<br/>打开才知道', fontSize: 26, maxWidth: 300, color: color.ink9 }),
]);
const made = bubble('pop_info_window', { width: 348, height: 116, tail: 0 }, [words]);
export default node('pop_info_window', made.data, [...made.parts, lookUp([words])], made.children);
