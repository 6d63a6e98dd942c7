import { atlasFrame } from '#engine/assets/formats';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { press } from '../../../../kit/buttons';
import { picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const ATLAS = 'remote/-cup/task/textures/achieve_task';
const SIZE = [250, 88] as const;
const children = [
  node('icon', { at: [-84, 2], size: [60, 60] }, [
    part(Sprite, {
      spriteFrame: asset('spriteFrame', atlasFrame(ATLAS, 'icon_1')),
      atlas: asset('spriteAtlas', ATLAS),
    }),
  ]),
  text('value', '12/60', { ...type.number, size: 30, at: [32, 2] }),
  picture('done', 'check', { at: [32, 2], size: [56, 56], active: false }),
];

/** Progress of an achievement, shown for a moment. */
export default node(
  'achieve_task_item',
  { size: SIZE },
  [sprite('card', { size: SIZE }), press(), part(NodeHolder, { nodes: named(children) })],
  children,
);
