import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { ViewLayer } from '#framework/FrameworkDefine';
import { Logger } from '#framework/Logger';
import { createInstance, loadClass, registerClass } from '#framework/registry';
import { Task } from '#framework/Task';
import type { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';
import { inCupModule, shownRoom } from './neighbours';

const ALWAYS = [
  'AnimationViewController',
  'MainViewController',
  'StatusBarViewController',
  'UnclaimedItemListViewController',
  'ScreenTouchViewController',
] as const;

/** Whoever is new begins with a guide. */
const wanted = (isNew: boolean, cup: boolean) =>
  [
    ...ALWAYS,
    ...(isNew ? (['TutorialViewController'] as const) : []),
    ...(cup
      ? (['CupTabViewController', 'CupBoardViewController'] as const)
      : (['TabViewController', 'BoardViewController'] as const)),
  ] as const;

/** Loads the templates of the shell, so that it can be shown at once. Features that are not in the game are left out. */
@registerClass('LoadViewTask')
export class LoadViewTask extends Task {
  /** Templates that were asked for ahead, each held until it is really loaded. */
  private static early: Promise<string | undefined>[] = [];

  constructor(private readonly isNew = false) {
    super();
  }

  /** The login mostly waits: the largest screen's code may come meanwhile. */
  static loadAhead(): void {
    loadClass('BoardView')?.catch((error: unknown) => Logger.info("The board's code comes later.", error));
  }

  /** While controllers are made and the room opens, the templates of what lies over it may come. */
  static loadTemplatesAhead(isNew: boolean): void {
    const views = ['RoomViewController', ...wanted(isNew, false)].map((name) => name.replace('Controller', ''));
    LoadViewTask.early.push(...views.map(loadTemplate));
  }

  protected async onExecute(): Promise<void> {
    const names = wanted(this.isNew, inCupModule());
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
          // A former try may have brought it meanwhile.
          if (!view || view.isValid()) return;
          const node = instantiate(template);
          view.vm_init(node);
          Entry.instance?.viewContainerForLayer(view.viewOptions?.viewLayer ?? ViewLayer.Root).addChild(node);
          controller.isViewVisible = true;
        }),
      );
    }
    await Promise.all(loads);
    for (const path of await Promise.all(LoadViewTask.early.splice(0))) {
      if (path) Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab');
    }
    this.onExecuteComplete(true);
  }
}

/** Answers its path when it is there; whoever opens the view tells of a failure. */
async function loadTemplate(view: string): Promise<string | undefined> {
  try {
    await loadClass(view);
    const path = createInstance<BaseView>(view)?.viewPrefabPath;
    if (path) await Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
    return path;
  } catch (error) {
    Logger.info(`The template of "${view}" comes later.`, error);
    return undefined;
  }
}
