import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { componentOf, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { Mask } from '#framework/views/Mask';
import { sprite } from '../../kit/picture';

const size = [750, 1334] as const;
const filling = () => part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always });

const snapshot = node('snapshot', { size, active: false }, [part(Sprite), filling()]);
const dim = node('mask', { size }, [
  sprite('white', { size }, { tint: color.dim }),
  part(Opacity),
  part(Button),
  part(BlockInput),
  filling(),
]);

export default node(
  'mask_layer',
  { size },
  [part(Mask, { snapshot: componentOf(snapshot, Sprite), mask: dim }), filling()],
  [snapshot, dim],
);
