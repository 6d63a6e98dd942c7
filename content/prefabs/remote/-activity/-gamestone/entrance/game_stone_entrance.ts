import { asset, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { eventCell } from '../../../../kit/event';
import { icon } from '../../../../kit/picture';

const FOLDER = 'remote/-activity/-gamestone/entrance';

export default eventCell('game_stone_entrance', {
  shows: icon('pickaxe', 74, {}, 'res_29'),
  flying: part(AssetHolder, { prefabs: [asset('prefab', `${FOLDER}/add_pickaxe`)] }),
});
