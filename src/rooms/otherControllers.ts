/*
 * Looks up controllers of other features by name through `Entry`, at each call and not at import,
 * so callers handle undefined each time.
 */
import { Entry } from '#framework/Entry';

/* Controllers that the rooms use. Each is undefined if its feature is not loaded. */

export const statusBar = () => Entry.getController('StatusBarViewController');
export const mainButtons = () => Entry.getController('MainViewController');
export const levelUpWindow = () => Entry.getController('UpLevelViewController');
/**
 * The tab controller belongs to a manager, so the result is undefined if either of the two is
 * missing.
 */
export const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;
export const curtain = () => Entry.getController('AnimationViewController');
export const talks = () => Entry.getController('NpcDialogViewController');
export const celebration = () => Entry.getController('PassRoomViewController');
export const chapterMap = () => Entry.getController('ChapterMapViewController');
export const chapterStory = () => Entry.getController('ChapterStoryViewController');
