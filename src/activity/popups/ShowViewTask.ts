import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { Task, type TaskComplete } from '#framework/Task';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, ViewManager, type ViewWatcher } from '#framework/views/ViewManager';
import { GuideManager } from '#guide/GuideManager';
import type { Popup, WindowPopup } from './Popup';
import { PopupTurn } from './PopupTurn';

/** The guides of tabs that are about to begin. */
const COMING_GUIDES = ['ClickCardTabChecker', 'ClickCupTabChecker', 'ClickRankTabChecker'];

/** One window's turn in a flow: whether it is due, and the end of its turn, which comes whatever becomes of it. */
export class ShowViewTask extends Task {
  private watcher: ViewWatcher | undefined;
  private leaveTurn: (() => void) | undefined;

  constructor(
    name: string,
    private readonly popup: Popup,
  ) {
    super();
    this.name = name;
  }

  predicate(): boolean {
    try {
      return (this.popup.always === true || mayPopUp()) && this.popup.isDue();
    } catch (error) {
      Logger.error(`Whether "${this.name}" is due could not be told.`, error);
      return false;
    }
  }

  /** A window that is not due lets the flow go on. Those of other flows are waited for: never two at once. */
  override execute(complete?: TaskComplete, stopRequest?: () => void): void {
    this.setCompleteCallback(complete);
    PopupTurn.whenFree(() => {
      if (this.isStopped) return;
      if (this.predicate()) super.execute(complete, stopRequest);
      else this.onExecuteComplete(true);
    });
  }

  protected async onExecute(): Promise<void> {
    const controller = 'view' in this.popup ? controllerOf(this.popup) : undefined;
    this.leaveTurn = PopupTurn.take(
      () => !controller || controller.isViewVisible || controller.getView()?.isClosing === true,
    );
    try {
      if ('run' in this.popup) {
        this.onExecuteComplete(await this.popup.run());
        this.leaveTurn();
      } else await this.open(this.popup);
    } catch (error) {
      Logger.error(`"${this.name}" could not be shown.`, error);
      this.leave(true);
    }
  }

  protected override onStop(): void {
    this.leaveTurn?.();
  }

  private async open(popup: WindowPopup): Promise<void> {
    const controller = controllerOf(popup);
    if (!controller) {
      this.leave(true);
      return;
    }
    this.watch(controller, popup);
    const { ends } = popup;
    const goesOn = ends === 'goOnWhenClosed';
    const answer = popup.open ? await popup.open(() => this.leave(goesOn)) : controller.showView();
    if (answer === false || !controller.isViewVisible) this.leave(true);
    else if (ends === 'endAtOnce') this.onExecuteComplete(false);
  }

  private watch(controller: BaseViewController, { ends }: WindowPopup): void {
    const views = Entry.getManager(ViewManager);
    this.watcher = (_, action) => {
      if (action === ViewAction.Show && ends === 'endWhenOpened') this.onExecuteComplete(false);
      if (action === ViewAction.ShowFail) this.leave(true);
      if (action === ViewAction.Hide) this.leave(ends === 'goOnWhenClosed');
    };
    views?.observeOnViewAction(controller, this.watcher);
    const { watcher, leaveTurn } = this;
    this.leaveTurn = () => {
      views?.observeOffViewAction(controller, watcher);
      leaveTurn?.();
    };
  }

  /** The window has gone, or never came. */
  private leave(goesOn: boolean): void {
    this.leaveTurn?.();
    this.leaveTurn = undefined;
    this.onExecuteComplete(goesOn);
  }
}

const controllerOf = ({ view }: WindowPopup) => Entry.getControllerByName(view, BaseViewController);

/** Not before the player knows the game, and never over a guide or right before one. */
function mayPopUp(): boolean {
  const guides = Entry.getManager(GuideManager);
  if (!guides) return true;
  return (
    !guides.isGuideLevelSatisfied() &&
    !COMING_GUIDES.some((name) => guides.isCheckerSatisfied(name)) &&
    !guides.isExecuting() &&
    guides.isGuideCheckerExecuted('RookieChecker')
  );
}
