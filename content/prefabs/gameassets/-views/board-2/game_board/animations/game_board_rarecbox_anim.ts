import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The animation of a rare chest that opens. */
export default node('game_board_rarecbox_anim', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/board-2/game_board/spine/RareChest') }),
]);
