import { node } from '#engine/prefab/builder';
import { boardPicture, CELL, lookUp } from '../../../../../kit/cells';

const children = [
  boardPicture('box', 'invisible', { size: CELL, active: false }),
  boardPicture('vine', 'sealed', { size: CELL, active: false }),
];

/** What covers an item: a parcel, or ice. */
export default node('game_board_cover', { size: CELL }, [lookUp(children)], children);
