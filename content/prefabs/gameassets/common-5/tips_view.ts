import { Label } from '#engine/components/Label';
import { node, of, part } from '#engine/prefab/builder';
import { Tips } from '#framework/views/Tips';
import { toast } from '../../kit/marks';

const { data, parts, children } = toast('tips_view', '棋盘满了，先合成几个吧', {}, 'hint_label');
const [label] = children;
if (!label) throw new Error('A toast has a label.');

export default node(data.name, data, [...parts, part(Tips, { hintLabel: of(label, Label) })], children);
