import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../kit/event';
import { tag } from '../../../../kit/marks';
import { icon } from '../../../../kit/picture';

const FOLDER = 'remote/-activity/-goddessday/entrance';

export default eventCell('goddess_day_entrance', {
  shows: node(
    'shell',
    {},
    [],
    [icon('picture', 76, {}, 'res_40'), tag('max', '满了', { at: [26, -12], width: 82, scale: 0.88, active: false })],
  ),
  pass: true,
  flying: part(AssetHolder, { prefabs: [asset('prefab', `${FOLDER}/add_shell`)] }),
});
