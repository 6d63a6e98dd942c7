/*
 * Everything here happens when the module is imported: it fills the guide registries and exports
 * nothing. Controllers are looked up inside the callbacks, so a target or step uses whichever page
 * exists when the tutorial runs, and optional chaining turns an absent page into an undefined
 * result.
 */
import { TabStage } from '#common/tabs/TabStage';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { hideAndWait } from '#framework/views/hideAndWait';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { runUntilEvent } from '#guide/runUntilEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { chapterMap, mainButtons, statusBar, tabs } from '../otherControllers';

/* Registers the tutorials about event rooms, with their targets and steps. */

registerLocation('ActBuildBtn', () => mainButtons()?.getBuildBtnRect());
registerLocation('ActBuildResource', () => statusBar()?.getActResourceLayerRect());
registerLocation('ActRoomInvitation', () => chapterMap()?.getInvitationNodeRect());
registerLocation('ActRoomChapterView', () => chapterMap()?.getActivityRoomNodeRect());
registerLocation('CurMainRoomChapterView', () => chapterMap()?.getMainRoomNodeRect());

registerStep(
  'BuildToBoard',
  async () => {
    // The window is hidden before the tab changes, and the pauses on both sides of the change make
    // the step last at least 0.8 seconds.
    await hideAndWait(Entry.getController('ActivityBuildRoomViewController'));
    await delayPromise(0.3);
    const goToBoard = () => tabs()?.selectTabBarItemAtStage(TabStage.Board, true);
    // The function is passed uncalled, so the tab change starts inside the wait for its focus
    // event.
    await runUntilEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, goToBoard, Boolean);
    await delayPromise(0.5);
  },
  { acceptsAnyTouch: true },
);
registerStep('BuildRoom');
registerStep('VisitActRoom', () => chapterMap()?.jumpToEvent());
registerStep('LeaveActRoom', async () => {
  // Reads the main room while the step runs, because progress may have moved on since
  // registration.
  await Entry.getController('RoomViewController')?.tryChangeRoom(RoomConfigController.curMainRoomId);
});

// Tutorials whose only condition is `isNew`.
for (const [name, row] of [
  ['ActRoomEnterChecker', '220145'],
  ['ActRoomChapterViewChecker', '220149'],
  ['ActRoomInvitationChecker', '220150'],
  ['LeaveSceneChecker', '220167'],
] as const)
  registerGuide(name, row, isNew);
