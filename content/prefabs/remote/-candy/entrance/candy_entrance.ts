import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { townArt as art } from '../../../kit/candyTown';
import { eventCell } from '../../../kit/event';
import { tag } from '../../../kit/marks';

const FOLDER = 'remote/-candy/entrance';
const state = (name: string, words: string, color: 'coral' | 'mint' | 'grey') =>
  tag(name, words, { at: [31, -12], width: 78, scale: 0.88, active: false, color });

/** The cell of the candy town in the order bar: the number of candies, and the player's place during a match. */
export default eventCell('candy_entrance', {
  shows: node(
    'picture',
    { at: [0, -2] },
    [],
    [
      art.picture('icon_suger_speed', 'jar', { scale: 0.56 }),
      art.picture('ranking', '4', { scale: 0.9, active: false }),
      state('gototown', '进镇', 'coral'),
      state('quering', '找伴', 'grey'),
      state('matching', '比赛', 'mint'),
    ],
  ),
  flying: part(AssetHolder, {
    atlas: [art.atlas],
    prefabs: ['add_candy_one', 'add_candy_tow'].map((name) => asset('prefab', `${FOLDER}/${name}`)),
  }),
});
