/*
 * Gives the rooms typed access to controllers and managers of other features, looked up by name
 * through `Entry`. The interfaces describe the methods that the rooms may call. The lookup runs at
 * each call and not at import, so callers must handle undefined each time. The type arguments
 * vanish at runtime, so nothing here checks that a found controller really has these methods.
 */
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { ResourceType } from '#framework/ResourceDefine';

/*
 * The parts of the shell and of later features that the rooms speak to. Each may be missing: then the rooms go on
 * without it.
 */

/** The flight of what is paid. */
export interface SpendFlight {
  readonly duration?: number;
}

interface StatusBar {
  hideStateUI(animated?: boolean): void;
  showStateUI(animated?: boolean): void;
  getTargetWorldPointByResType(type: ResourceType): Point;
  /**
   * The result can be undefined, and so can its `duration`. A caller that times something by the
   * flight needs a value for both cases.
   */
  showUseResAnimation(spending: {
    readonly upResModel: {
      readonly resourceType: ResourceType;
      readonly addValue: number;
      readonly animationPoint: Point;
      readonly targetWorldPoint: Point;
    };
    readonly call: () => void;
  }): SpendFlight | undefined;
  /**
   * The end is reported through `done`; the result is `unknown`, so callers cannot rely on it as
   * something to wait for.
   */
  showResAnimation(
    info: {
      readonly resourceType: ResourceType;
      readonly addValue: number;
      readonly isNotShowAnimation: boolean;
      readonly animationPoint: Point | undefined;
    },
    done: () => void,
    checkLevelUp: boolean,
  ): unknown;
  checkUpLevel(done: (gained: boolean) => void): void;
  setInChapterActivityStatusbarView(): void;
}

interface MainButtons {
  showView(): void;
  hideView(): void;
  showUI(animated: boolean): void;
  hideUI(animated: boolean): void;
  hideGiftPackLayer(animated?: boolean): void;
  showMergeItemAnimation(): void;
  playGetMergeItemAnimation(itemId: string, from: Point): Promise<void>;
  updateBuildButton(): void;
  refreshProgressBar(): void;
  setIconInChapterActivity(): void;
}

interface Tabs {
  getTabBarOutOfVision(): void;
  bringTabBarToVision(): void;
}

/**
 * Both methods take a `done` callback and return nothing, so a caller that wants to await them
 * must wrap them in a promise.
 */
interface Curtain {
  playCloseCurtainAnimation(done: () => void): void;
  playOpenCurtainAnimation(done: () => void, delay: number): void;
}

interface Talks {
  showDialogPromise(talkId: string): Promise<void>;
}

/** The celebration over a finished room. */
interface Celebration {
  preload?(): Promise<void>;
  playCatHappyAnimation(roomId: string, nextRoomId: string): Promise<void>;
  playNewRoomAnimation(roomId: string): Promise<void>;
  hideView(): void;
}

interface ChapterMap {
  preload(): Promise<void>;
  playRoomUnlockAnimation(info: object): Promise<void>;
  hideView(): void;
  refreshRedDot(): void;
}

/** The story before a chapter's first room; it ends by entering that room. */
interface ChapterStory {
  preloadChapterResources(chapterId: string): Promise<object>;
  /**
   * Both arguments are typed as plain `object`, so the compiler accepts them even in the wrong
   * order.
   */
  showChapterStory(info: object, resources: object): Promise<void>;
}

export const statusBar = () => Entry.getController<StatusBar>('StatusBarViewController');
export const mainButtons = () => Entry.getController<MainButtons>('MainViewController');
/**
 * Undefined if either the manager or its current tab controller is missing.
 */
export const tabs = () =>
  Entry.getManagerByName<{ readonly currentTabViewController?: Tabs }>('TabBarManager')?.currentTabViewController;
export const curtain = () => Entry.getController<Curtain>('AnimationViewController');
export const talks = () => Entry.getController<Talks>('NpcDialogViewController');
export const celebration = () => Entry.getController<Celebration>('PassRoomViewController');
export const chapterMap = () => Entry.getController<ChapterMap>('ChapterMapViewController');
export const chapterStory = () => Entry.getController<ChapterStory>('ChapterStoryViewController');
export const autoPopups = () => Entry.getController<{ executeLevelUpProcess(): void }>('ViewAutoPopupFlow');
/**
 * Without the manager this does nothing, and the caller gets no sign of it.
 */
export const refreshRedDots = (type: string): void =>
  Entry.getManagerByName<{ sendRedDotRefresh(type: string): void }>('RedDotManager')?.sendRedDotRefresh(type);
