// Covers the areas of a notch and a navigation bar, to test the layout.
import { AlignMode, Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { sprite } from '../../kit/picture';

const size = [750, 1334] as const;
const edge = (name: string, width: number, height: number, side: 'top' | 'bottom') =>
  node(name, { size: [width, height] }, [
    sprite('white', { size }, { tint: color.dim }),
    part(Widget, { horizontalCenter: 0, [side]: 0, mode: AlignMode.Always }),
  ]);

export default node(
  'safearea_simulator',
  { size },
  [part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always })],
  [edge('notch', 420, 64, 'top'), edge('bar', 280, 12, 'bottom')],
);
