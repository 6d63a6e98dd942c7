import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../../kit/cells';

const children = [
  node('ice', {}, [
    part(Skeleton, { data: asset('spine', 'gameassets/-views/board-2/game_board/animations/ice_status/ice') }),
  ]),
];

/** Breaking ice. It is shown when a hidden item becomes visible on the board of the chef event. */
export default node('game_board_ice_status_change_anim', {}, [lookUp(children)], children);
