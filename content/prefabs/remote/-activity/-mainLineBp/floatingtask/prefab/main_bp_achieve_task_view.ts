import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { viewParts } from '../../../../../kit/view';

// Parent node of the notices.
const children = [node('anim_node', { at: [0, 0] })];

/** The strip in which notices show the progress of daily tasks. Only the notices react to touches. */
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
