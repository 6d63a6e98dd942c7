import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from '../../../kit/art';
import { picture } from '../../../kit/picture';
import { named } from '../../../kit/view';

const art = artOf('remote/-cup/mycups/textures/atlas');
const SIZE = [690, 300] as const;

/** A shelf of the cabinet with its trophy. Code places the trophy on the left or on the right. */
const children = [
  picture('lamp', 'glow', { at: [0, 10], size: [820, 290] }, { tint: 0xffc878 }),
  art.picture('shelf', 'shelf', { at: [0, -132] }),
  ...([1, 2, 3] as const).map((k) =>
    art.picture(`ornament${k}`, `ornament${k}`, { at: [0, -86], scale: 1.3, active: false }),
  ),
  node(
    'stand',
    {},
    [],
    [
      node('icon_trophy_base', { at: [0, -96], size: [168, 72] }, [
        part(Sprite, { spriteFrame: art.frame('plinth'), atlas: art.atlas }),
      ]),
      art.picture('icon_trophy', 'icon_trophy', { at: [0, 26], scale: 0.72 }),
      node('trophy_spine', { at: [0, -74], scale: 0.76 }, [part(Skeleton)]),
    ],
  ),
];

export default node('cups_item', { size: SIZE }, [part(NodeHolder, { nodes: named(children) })], children);
