import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/style';
import { picture, sprite } from './picture';

const SIZE = { size: [2400, 3200] } as const;

/** Behind the windows of samples: the cloth of the kiosk under the dim of pop-ups. */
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
