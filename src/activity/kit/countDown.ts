import type { BaseView } from '#framework/views/BaseView';
import { Clock } from '#framework/widgets/Clock';

/** What can be played until a moment of the server's clock, like the run of an event. */
export interface Playable {
  readonly activityName?: string;
  readonly endOpenTime: number;
}

/** The node "clock" of a view counts down to the end of the event. */
export function countDown(view: BaseView, run: Playable | undefined): void {
  const node = view.getNodeWithName('clock');
  if (!node) return;
  const clock = new Clock(view);
  clock.bindNode(node);
  clock.setTimeOutByWhatTime(run?.endOpenTime ?? 0);
}
