import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/style';
import { picture, sprite } from './picture';

const SIZE = { size: [2400, 3200] } as const;

/** The background behind windows in example data: a checked pattern, darkened like behind real windows. */
export const cloth = (): NodeDraft =>
  node(
    'cloth',
    {},
    [],
    [
      picture('colour', 'gingham', SIZE, { tiled: true }),
      node('dim', SIZE, [sprite('white', SIZE, { tint: color.dim }), part(Opacity, { opacity: dimOpacity.popup })]),
    ],
  );
