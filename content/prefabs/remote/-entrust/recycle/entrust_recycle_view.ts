// Things that are no longer needed, in exchange for thanks.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { shelf } from '../../../kit/errands';
import { hollow } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 760;

export default dialog(
  'entrust_recycle_view',
  {
    title: '收拾一下',
    height: HEIGHT,
    button: { name: 'recycle_btn', label: '交给朋友' },
    assets: { prefabs: [asset('prefab', 'remote/-entrust/recycle/recycle_reward_item')] },
  },
  [
    text('hint', '这些已经用不上了，朋友想带走。', { ...type.body, at: [0, 270], width: 520 }),
    hollow('ground', { size: [534, 230], at: [0, 126] }),
    node('recycle', { size: [500, 210], at: [0, 126] }, [
      part(Layout, { type: LayoutType.Grid, resizeMode: ResizeMode.Container, spacingX: 6, spacingY: 6, columns: 5 }),
    ]),
    picture('onward', 'onward', { at: [0, -14], angle: -90, scale: 1.3 }),
    shelf('reward', 20, { at: [0, -130], size: [500, 150] }),
  ],
);
