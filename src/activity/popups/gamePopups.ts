import { Entry } from '#framework/Entry';
import { registerPopup } from './Popup';

/* Windows of the game itself that open by themselves. */

registerPopup('NoticeViewTask', {
  view: 'NoticeViewController',
  ends: 'goOnWhenClosed',
  isDue: () => Entry.getController('NoticeViewController')?.hasNoticeReward() ?? false,
  open: () => Entry.getController('NoticeViewController')?.showNormalNoticeView(false),
});

registerPopup('MatchCardTaskCheckTimeoutTask', {
  view: 'CardTaskKeepViewController',
  ends: 'goOnWhenClosed',
  isDue: () => Entry.getController('CardTaskKeepViewController')?.canShow() ?? false,
  open: () => Entry.getController('CardTaskKeepViewController')?.eventCheckMatchCardTaskTimeout(),
});
