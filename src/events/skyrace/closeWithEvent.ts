import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import type {} from './SkyController';

/** A window of the balloon race goes with it: what it offers has been paid or taken back by then. */
export function closeWithEvent(view: BaseView): void {
  view.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => {
    const rules = Entry.getController('SkyController');
    if (view.isActive() && !rules?.canVisit(rules.until)) view.viewController?.hideView();
  });
}
