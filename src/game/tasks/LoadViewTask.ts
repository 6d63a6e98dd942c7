import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { ViewLayer } from '#framework/FrameworkDefine';
import { Logger } from '#framework/Logger';
import { loadClass, registerClass } from '#framework/registry';
import { Task } from '#framework/Task';
import { ViewManager } from '#framework/views/ViewManager';
import { inCupModule, shownRoom } from './neighbours';

const ALWAYS = [
  'TabViewController',
  'CupTabViewController',
  'AnimationViewController',
  'MainViewController',
  'StatusBarViewController',
  'UnclaimedItemListViewController',
  'ScreenTouchViewController',
] as const;

/** Loads the templates of the shell, so that it can be shown at once. Features that are not in the game are left out. */
@registerClass('LoadViewTask')
export class LoadViewTask extends Task {
  constructor(private readonly isNew = false) {
    super();
  }

  /** The login mostly waits: the largest screen's code may come meanwhile. */
  static loadAhead(): void {
    loadClass('BoardView')?.catch((error: unknown) => Logger.info("The board's code comes later.", error));
  }

  protected async onExecute(): Promise<void> {
    const cup = inCupModule();
    const names = [
      ...ALWAYS,
      ...(this.isNew ? (['TutorialViewController'] as const) : []),
      cup ? 'CupBoardViewController' : 'BoardViewController',
    ] as const;
    const views = Entry.getManager(ViewManager);
    const room = shownRoom();
    const loads = names.map((name) => {
      const controller = Entry.getController(name);
      return controller && views?.preloadViewController(controller);
    });
    // The room is there already when it was the first thing to be seen.
    if (room && !room.getView()?.isValid()) {
      loads.push(
        views?.preloadViewController(room, (controller, template) => {
          const view = controller.getView();
          if (!view) return;
          const node = instantiate(template);
          view.vm_init(node);
          Entry.instance?.viewContainerForLayer(view.viewOptions?.viewLayer ?? ViewLayer.Root).addChild(node);
          controller.isViewVisible = true;
        }),
      );
    }
    await Promise.all(loads);
    this.onExecuteComplete(true);
  }
}
