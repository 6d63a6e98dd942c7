import { Label } from '#engine/components/Label';
import { componentOf, node, part } from '#engine/prefab/builder';
import { Tips } from '#framework/views/Tips';
import { find } from '../../kit/find';
import { toast } from '../../kit/marks';

const made = toast('tips_view', '棋盘满了，先合成几个吧');

export default node(
  'tips_view',
  made.data,
  [...made.parts, part(Tips, { hintLabel: componentOf(find(made, 'label'), Label) })],
  made.children,
);
