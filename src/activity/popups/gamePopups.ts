/*
 * Pairs a condition, `isDue`, with a function that shows the window, and the flows refer to each
 * pair by its name. A missing manager or controller counts as not due.
 */
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { registerPopup } from './Popup';

/*
 * Registers the automatic windows for problems with the save, for announcements from the server, and for expired orders
 * of the card season.
 */

registerPopup('LostPlayTask', {
  view: 'CommonViewController',
  isShared: true,
  flowAction: 'goOnWhenClosed',
  isUrgent: true,
  isDue: () => PlayerManager.instance?.hasLostProgress ?? false,
  open: () => {
    // Cleared before the message appears, so that `isDue` is false from then on and a later flow
    // does not repeat it.
    if (PlayerManager.instance) PlayerManager.instance.hasLostProgress = false;
    Entry.getController('CommonViewController')?.showTip('UI_save_elsewhere', undefined, undefined, 'UI_certain');
  },
});

let hasWarned = false;

registerPopup('NothingKeptTask', {
  view: 'CommonViewController',
  isShared: true,
  flowAction: 'goOnWhenClosed',
  // `isLostWithPage` is not reset here. `onlineInterval` contains this task and is checked every
  // 30 seconds, so without `hasWarned` the message would come back after the player has closed it.
  isDue: () => !hasWarned && (PlayerManager.instance?.isLostWithPage ?? false),
  open: () => {
    hasWarned = true;
    Entry.getController('CommonViewController')?.showTip('UI_nothing_kept', undefined, undefined, 'UI_certain');
  },
});

registerPopup('NoticeViewTask', {
  view: 'NoticeViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => Entry.getController('NoticeViewController')?.hasNoticeReward() ?? false,
  open: () => Entry.getController('NoticeViewController')?.showNormalNoticeView(false),
});

registerPopup('MatchCardTaskCheckTimeoutTask', {
  view: 'CardTaskKeepViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => Entry.getController('CardTaskKeepViewController')?.canShow() ?? false,
  open: () => Entry.getController('CardTaskKeepViewController')?.eventCheckMatchCardTaskTimeout(),
});
