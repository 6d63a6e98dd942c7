/*
 * Connects the two group chat controllers to the automatic windows, the entrances and the start of
 * a new day. A stored flag links the parts: `viewDidAppear()` of the daily controller sets it,
 * `canShowView()` requires it to be unset, and the new day clears it.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { isInMainModule, isMasked } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the invitation to the players' group chat: the automatic window and the entrance. */

const daily = () => Entry.getController('TapEnterGroupDailyShowViewController');
const group = () => Entry.getController('TapEnterGroupViewController');

registerPopup('TapEnterGroupDailyShowViewPopTask', {
  view: 'TapEnterGroupDailyShowViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => isInMainModule() && !isMasked() && (daily()?.canShowView() ?? false),
});

registerEntrance(ClientButtonType.TAP_ENTER_GROUP, {
  canShow: () => group()?.buttonCanShow() ?? false,
  onClick: () => group()?.showView(),
});

// Without this reset, the flag would stay set in the preferences and the window would not open
// automatically again.
newDay.attach('TapEnterGroupDailyShowViewController', () => daily()?.resetTapOpenCache());
