import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/FrameworkDefine';
import { viewParts } from '../../../../../kit/view';

// In front of the awning, where no buttons are.
const children = [node('anim_node', { at: [0, 0] })];

/** A strip with the progress of daily tasks. Only its cards react to touches, so the player can continue. */
export default node(
  'main_bp_achieve_task_view',
  { size: [750, 120] },
  [
    ...viewParts(children, {
      options: { viewAnimation: ViewAnimation.Default, showMask: false },
      assets: {
        prefabs: [asset('prefab', 'remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_item')],
      },
    }),
    part(Widget, { horizontalCenter: 0, top: 72 }),
  ],
  children,
);
