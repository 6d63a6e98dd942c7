import type { BaseView } from '#framework/views/BaseView';
import { Clock } from '#framework/widgets/Clock';
import type { Activity } from '../Activity';

/** The node "clock" of a view counts down to the end of the event. */
export function countDown(view: BaseView, run: Activity | undefined): void {
  const node = view.getNodeWithName('clock');
  if (!node) return;
  const clock = new Clock(view);
  clock.bindNode(node);
  clock.setTimeOutByWhatTime(run?.endOpenTime ?? 0);
}
