import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { screen } from '../../../../kit/view';

/**
 * The area below the status bar in which the progress of achievements appears. Only the panels with the progress react
 * to touches.
 */
export default screen(
  'cup_achieve_task_view',
  {
    options: { showMask: false, viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.Default },
    assets: { prefabs: [asset('prefab', 'remote/-cup/task/prefab/achieve_task_item')] },
  },
  [node('anim_node', { at: [0, 530], size: [750, 10] }, [part(Widget, { top: 136, mode: AlignMode.Always })])],
);
