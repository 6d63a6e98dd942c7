import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { lookUp } from '../../../../../kit/cells';
import { avatar } from '../../../../../kit/people';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');
const children = [
  node(
    'jump',
    {},
    [],
    [
      node(
        'scale',
        {},
        [],
        [art.picture('player_bg', 'player_1', { at: [0, 50] }), avatar('avatar', 62, { at: [0, 63] })],
      ),
    ],
  ),
];

/** The pin of a player on the board, with the player's avatar. */
export default node('monopoly_player', { size: [92, 112], anchor: [0.5, 0] }, [lookUp(children)], children);
