import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { boardFrame, boardSprite, lookUp } from '../../../../../kit/cells';
import { chip } from '../../../../../kit/marks';

const SIZE = [124, 124] as const;
const children = [
  node(
    'bubble',
    { size: SIZE },
    [boardSprite('soap', { size: SIZE })],
    [
      chip('time', '0:30', { width: 78, height: 32, at: [0, -52], active: false }),
      node('actv_icon', { at: [42, 42], size: [40, 40], active: false }, [part(Sprite)]),
    ],
  ),
];

/** The bubble around an item that floats above the board. */
export default node(
  'game_board_bubble',
  { size: SIZE },
  [lookUp(children), part(AssetHolder, { sprites: [boardFrame('balloon')] })],
  children,
);
