import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { picture, sprite } from './picture';

const FULL_SCREEN = { size: [2400, 3200] } as const;

/** The background behind windows in example data: a checked pattern, darkened like behind real windows. */
export const cloth = (): NodeDraft =>
  node(
    'cloth',
    {},
    [],
    [
      picture('colour', 'gingham', FULL_SCREEN, { tiled: true }),
      node('dim', FULL_SCREEN, [
        sprite('white', FULL_SCREEN, { tint: color.dim }),
        part(Opacity, { opacity: dimOpacity.popup }),
      ]),
    ],
  );
