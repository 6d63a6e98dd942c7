import { node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { butterflyParts, WINGS } from '../../../../../kit/butterfly';
import { boardFrame, CELL_SIZE, lookUp } from '../../../../../kit/cells';
import { markLife } from '../../../../../kit/eventMarks';

const children = [
  node(
    'container',
    { at: [-24, 24], scale: 0.58, active: false },
    [],
    [node('bf', {}, [], butterflyParts(boardFrame))],
  ),
  markLife(),
];

/** The butterfly that a live event puts on an item. A special butterfly also shows its remaining time. */
export default node(
  'game_board_bf',
  { size: CELL_SIZE },
  [lookUp(children), part(AssetHolder, { sprites: Object.values(WINGS).flat().map(boardFrame) })],
  children,
);
