import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../../kit/cells';

const children = [
  node('Sand', {}, [
    part(Skeleton, { data: asset('spine', 'gameassets/-views/board-2/game_board/animations/sand_status/Sand') }),
  ]),
];

/** Breaking sand. It is shown when a hidden item becomes visible on the board of a cup. */
export default node('game_board_sand_status_change_anim', {}, [lookUp(children)], children);
