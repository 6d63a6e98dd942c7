import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { inCupModule } from './currentModule';

/**
 * Creates the status bar, the tabs and the other parts around the room, and shows them if `visible` is true. Also
 * creates the board, which stays hidden until the player opens it.
 */
@registerClass('ShowShellTask')
export class ShowShellTask extends Task {
  constructor(private readonly visible = true) {
    super();
  }

  protected async onExecute(): Promise<void> {
    const isCup = inCupModule();
    const viewNames = [
      'StatusBarViewController',
      'MainViewController',
      'AnimationViewController',
      'ScreenTouchViewController',
      isCup ? 'CupTabViewController' : 'TabViewController',
    ] as const;
    await Promise.all([
      ...viewNames.map((name) => show(Entry.getController(name), this.visible)),
      show(Entry.getController(isCup ? 'CupBoardViewController' : 'BoardViewController'), false),
    ]);
    await delayPromise(0.05);
    this.onExecuteComplete(true);
  }
}

/**
 * Opens a view, which stays hidden if `visible` is false.
 * `isViewVisible` is set after `showView()`, because `showView()` sets it to true.
 */
function show(controller: BaseViewController | undefined, visible: boolean): Promise<void> {
  const views = Entry.getManager(ViewManager);
  if (!controller || !views) return Promise.resolve();
  return new Promise((resolve) => {
    views.showView(controller, undefined, () => resolve());
    controller.isViewVisible = visible;
  });
}
