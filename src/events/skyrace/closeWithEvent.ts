import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import type {} from './SkyController';

/** Closes a window when the balloon race is no longer online. */
export function closeWithEvent(view: BaseView): void {
  view.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => {
    const rules = Entry.getController('SkyController');
    if (view.isActive() && !rules?.canVisit(rules.until)) view.viewController?.hideView();
  });
}
