import type { BaseView } from '#framework/views/BaseView';
import { Clock } from '#framework/widgets/Clock';

/** Anything that can be played until a fixed time, such as an event run. `endOpenTime` is Unix time in seconds. */
export interface Playable {
  readonly activityName?: string;
  readonly endOpenTime: number;
}

/** Shows the time until the end of `run` in the view's node "clock". */
export function countDown(view: BaseView, run: Playable | undefined): void {
  const node = view.getNodeWithName('clock');
  if (!node) return;
  const clock = new Clock(view);
  clock.bindNode(node);
  clock.setTimeOutByWhatTime(run?.endOpenTime ?? 0);
}
