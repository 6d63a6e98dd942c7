// The window in which the player can exchange certain items for rewards at the start of a commission.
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
    title: '跟朋友换',
    height: HEIGHT,
    button: { name: 'recycle_btn', label: '换给朋友' },
    assets: { prefabs: [asset('prefab', 'remote/-entrust/recycle/recycle_reward_item')] },
  },
  [
    text('hint', '朋友正好缺这些，想全部换走。', { ...type.body, at: [0, 278], width: 520 }),
    hollow('ground', { size: [534, 230], at: [0, 140] }),
    node('recycle', { size: [500, 210], at: [0, 140] }, [
      part(Layout, { type: LayoutType.Grid, resizeMode: ResizeMode.Container, spacingX: 6, spacingY: 6, columns: 5 }),
    ]),
    picture('onward', 'onward', { at: [0, 4], angle: -90, scale: 1.3 }),
    shelf('reward', 20, { at: [0, -106], size: [500, 150] }),
  ],
);
