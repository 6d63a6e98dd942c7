import { giveWithGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, ViewManager } from '#framework/views/ViewManager';
import { TaskView } from '#tasks/bar/TaskView';
import { BaseGuideAction } from './BaseGuideAction';
import { hasReadyOrder } from './checkers';
import { boardScreen, boardView, mainBoardScreen } from './locations';
import { registerStep } from './registerStep';
import { runUntilEvent } from './runUntilEvent';

const parseInteger = (text: string | undefined, otherwise = 0): number => {
  const value = Number.parseInt(text ?? '', 10);
  return Number.isNaN(value) ? otherwise : value;
};

@registerClass('GoNextAction')
export class GoNextAction extends BaseGuideAction {
  async onExecute(): Promise<void> {}

  override onTutorialTouch(): void {
    this.executeIfRead();
  }

  override onTutorialDragStart(): void {
    this.executeIfRead();
  }

  /**
   * Runs the action. A forced step ignores touches until its text is visible, because the player may still be busy with
   * something else.
   */
  private executeIfRead(): void {
    const isRead = Entry.getController('TutorialViewController')?.getView()?.hasSpoken ?? true;
    if (isRead || !this.config?.force) void this.execute();
  }
}

/** Shows a picture instead of the text. */
@registerClass('NPCImageAction')
export class NPCImageAction extends GoNextAction {
  override onPrepare(imageName = ''): void {
    this.imageName = imageName;
  }
}

@registerClass('DelayTimeAction')
export class DelayTimeAction extends BaseGuideAction {
  private seconds = 0;

  override onPrepare(seconds = '0'): void {
    this.seconds = Number(seconds) || 0;
  }

  async onExecute(): Promise<void> {
    await delayPromise(this.seconds);
  }

  /** No sound, because this action starts without a touch. */
  protected override playTouchSound(): void {}

  override onTutorialRunActions(auto: boolean): void {
    if (auto) void this.execute();
  }
}

/* The following tutorial steps switch tabs, or open and close views. */

const selectTab = (stage: TabStage): void =>
  Entry.getManager('TabBarManager')?.currentTabViewController?.selectTabBarItemAtStage(stage, true);

/** Opens a window. Resolves to true when it is visible, or to false if it does not open. */
async function open(name: string): Promise<boolean> {
  const controller = Entry.getControllerByName(name, BaseViewController);
  if (!controller) throw new Error(`${name} not found.`);
  const views = Entry.getManager(ViewManager);
  const isThere = () => controller.getView()?.isActive() ?? false;
  return new Promise<boolean>((done) => {
    const watch = (_of: unknown, action: ViewAction): void => {
      if (action !== ViewAction.Show && action !== ViewAction.ShowFail) return;
      views?.observeOffViewAction(controller, watch);
      done(action === ViewAction.Show);
    };
    views?.observeOnViewAction(controller, watch);
    controller.showView(undefined, () => watch(controller, isThere() ? ViewAction.Show : ViewAction.ShowFail));
  });
}

registerStep('ClickTabBar', async ([index]) => {
  await delayPromise(0.3);
  await runUntilEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => selectTab(parseInteger(index)), Boolean);
});

registerStep('OpenView', async ([viewName = '', wait, delay]) => {
  const shown = open(`${viewName}Controller`);
  if (parseInteger(wait, 1) !== 0 && (await shown)) await delayPromise(parseInteger(delay) / 1000);
});

registerStep('OpenBuildRoom', async () => {
  selectTab(TabStage.Room);
  await delayPromise(0.8);
  await open('BuildRoomViewController');
});

registerStep('HideView', ([viewName = '']) =>
  Entry.getControllerByName(`${viewName}Controller`, BaseViewController)?.hideView(),
);

registerStep('DisableBlockEvent', () => Entry.getController('TutorialViewController')?.disableBlockEvent());

/* The following tutorial steps are done on the page with the board. */

const boardOptions = { satisfy: () => boardView()?.isBoardFull === false, inSequence: false };

/** A tap on a board item that can be used, such as a producer. */
abstract class BornAction extends BaseGuideAction {
  override readonly targetCount = 1;
  protected itemId = '';
  protected at: Point = { x: 0, y: 0 };

  override onPrepare(itemId = ''): void {
    this.itemId = itemId;
  }

  override executeInSequence(): boolean {
    return false;
  }

  override satisfy(): boolean {
    return boardOptions.satisfy();
  }

  override onTutorialTouch(point: Point): void {
    const view = boardView();
    if (!view || this.isExecuting || !this.isLocationInsideRectAtIndex(point, 0)) return;
    this.at = view.convertWorldPositionToLocal(point);
    view.selectBoardGridInPosition(this.at);
    if (view.guides.predictTutorialBornTouch(this.at)) void this.execute();
  }
}

@registerClass('BoardBornAction')
export class BoardBornAction extends BornAction {
  async onExecute(): Promise<void> {
    await boardView()?.guides.onTutorialBornTouch(this.at, this.itemId);
  }
}

@registerClass('BoardUseResourceItemAction')
export class BoardUseResourceItemAction extends BornAction {
  async onExecute(): Promise<void> {
    await boardView()?.guides.onTutorialUseResourceItemTouch(this.at, this.itemId);
  }
}

/** A drag of a board item. The step is done when `drop` returns true. */
export abstract class DragAction extends BaseGuideAction {
  override readonly targetCount = 2;

  protected abstract drop(start: Point, end: Point): boolean;

  protected mayStartAt(point: Point): boolean {
    return this.isLocationInsideRectAtIndex(point, 0);
  }

  async onExecute(): Promise<void> {}

  override onTutorialDragStart(start: Point): void {
    const view = boardView();
    if (view && this.mayStartAt(start)) view.onDragStart(view.convertWorldPositionToLocal(start));
  }

  override onTutorialDragMove(start: Point, current: Point): void {
    const view = boardView();
    view?.onDragMove(view.convertWorldPositionToLocal(start), view.convertWorldPositionToLocal(current));
  }

  override onTutorialDragEnd(start: Point, end: Point): void {
    const view = boardView();
    if (!view || !this.mayStartAt(start)) return;
    if (this.drop(view.convertWorldPositionToLocal(start), view.convertWorldPositionToLocal(end))) void this.execute();
  }
}

@registerClass('BoardMergeAction')
export class BoardMergeAction extends DragAction {
  /** Each of the two equal items can be dragged onto the other. */
  protected override mayStartAt(point: Point): boolean {
    return super.mayStartAt(point) || this.isLocationInsideRectAtIndex(point, 1);
  }

  protected drop(start: Point, end: Point): boolean {
    return boardView()?.drags.endTutorialMerge(start, end) ?? false;
  }
}

@registerClass('PutItemIntoWareHouseAction')
export class PutItemIntoWareHouseAction extends DragAction {
  protected drop(start: Point, end: Point): boolean {
    return boardView()?.drags.endTutorialPutIntoWare(start, end) ?? false;
  }
}

@registerClass('SelectBoardItemAction')
export class SelectBoardItemAction extends BaseGuideAction {
  override readonly targetCount = 1;
  private free = false;
  private touchPosition: Point = { x: 0, y: 0 };

  override onPrepare(free = ''): void {
    this.free = parseInteger(free, 1) === 0;
  }

  /** Checks a smaller area, because the hole is larger than the board cell. */
  override onTutorialTouch(point: Point): void {
    const view = boardView();
    if (!view || !this.isLocationInsideRectAtIndex(point, 0, 5)) return;
    this.touchPosition = view.convertWorldPositionToLocal(point);
    void this.execute();
  }

  async onExecute(): Promise<void> {
    boardView()?.selectBoardGridInPosition(this.touchPosition, this.free);
    await delayPromise(0.1);
  }
}

/** Steps of the tutorial that grants a sand clock and shows how to use it. */
registerStep(
  'SandClock',
  async ([step]) => {
    if (step === '1') await delayPromise(0.5);
    if (step === '5') mainBoardScreen()?.bottomView?.gameItemInfoView.onConsumeButtonHandle();
  },
  {
    acceptsAnyTouch: true,
    // The sand clock is granted when the first step begins. If the player leaves then, they find it among the received
    // items.
    prepare: ([step]) => {
      if (step === '1') giveWithGuide(() => Entry.getController('ClickSandClockViewController')?.executeGuide(1));
      return undefined;
    },
  },
);

const STAR_ANIMATION_SECONDS = 1.8;
const infoView = () => boardScreen()?.bottomView?.gameItemInfoView;
registerStep('BoardUnlock', () => infoView()?.onNoviceUnlock());
registerStep('BoardSpeedUp', () => infoView()?.onNoviceSpeedUp());
registerStep('SelectBubble', async () => {
  boardView()?.guides.guideSelectBubble();
  await delayPromise(0.1);
});
registerStep(
  'TaskFinish',
  async () => {
    if (!hasReadyOrder()) return;
    // Played here, because `playTouchSound` is silent for steps with `inSequence: false`.
    playSound(AudioPath.SFX_BUTTONPRESS);
    boardScreen()?.noviceCompleteFirstTask();
    // The next step must not appear during the star animation.
    await delayPromise(STAR_ANIMATION_SECONDS);
  },
  { satisfy: hasReadyOrder, inSequence: false },
);

/* The next two tutorial steps use the button of the received items. */

registerStep(
  'TakeItemFromReceive',
  async () => {
    await mainBoardScreen()?.taskView?.unclaimedBtn?.noviceTakeFirstItem();
    await delayPromise(0.5);
  },
  {
    satisfy: () =>
      boardOptions.satisfy() &&
      PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.firstItemId !== undefined,
  },
);
registerStep('OpenReceiveList', async () => {
  await mainBoardScreen()?.taskView?.unclaimedBtn?.openUnclaimedList();
  await delayPromise(0.35);
});

/** Scrolls the order bar to its left end. */
registerStep('TurnLeftTask', () => TaskView.instantiate?.srollToLeft());

/* Steps whose action comes from a view, which must call `registerGuideDelegate`. */

for (const stem of ['FreeBuyEnergy', 'TakeItemFromWareHouse', 'BuildRoomObject']) registerStep(stem);
