import { AlignMode, Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';

const SIZE = [750, 340] as const;

/** Two shelves and a menu, on the kitchen wall below the pans. Visible only on high screens. */
export default node('wall', { size: SIZE }, [
  artOf('remote/-activity/-chef/board/textures/wall').sprite('wall', { size: SIZE }),
  part(Widget, { top: 150, mode: AlignMode.Always }),
]);
