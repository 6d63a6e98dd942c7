import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';

/** The animation of an ordinary chest that opens. */
export default node('game_board_normalcbox_anim', {}, [
  part(Skeleton, { data: asset('spine', 'gameassets/-views/board-2/game_board/spine/NormalChest') }),
]);
