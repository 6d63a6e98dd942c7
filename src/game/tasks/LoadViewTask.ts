import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Task } from '#framework/async/Task';
import { createInstance, loadClass, registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';
import { currentRoom, inCupModule } from './currentModule';

const SHELL_VIEWS = [
  'AnimationViewController',
  'MainViewController',
  'StatusBarViewController',
  'UnclaimedItemListViewController',
  'ScreenTouchViewController',
] as const;

/**
 * Returns the names of the controllers whose views the game needs first. For new players, this includes the overlay for
 * tutorials.
 */
const neededViews = (isNew: boolean, isCup: boolean) =>
  [
    ...SHELL_VIEWS,
    ...(isNew ? (['TutorialViewController'] as const) : []),
    ...(isCup
      ? (['CupTabViewController', 'CupBoardViewController'] as const)
      : (['TabViewController', 'BoardViewController'] as const)),
  ] as const;

/**
 * Loads the prefabs that the game needs first, so that their views open without a delay. Skips views that have no
 * controller.
 */
@registerClass('LoadViewTask')
export class LoadViewTask extends Task {
  /**
   * Paths of the prefabs that `loadTemplatesAhead()` loads early. `onExecute()` releases them when it has loaded the
   * needed prefabs itself.
   */
  private static earlyTemplates: Promise<string | undefined>[] = [];

  constructor(private readonly isNew = false) {
    super();
  }

  /** Loads the code of the board during the login. */
  static loadAhead(): void {
    loadClass('BoardView')?.catch((error: unknown) =>
      Logger.info('The code of the board could not be loaded early.', error),
    );
  }

  /** During the login, starts to load the prefabs that the main game needs first. */
  static loadTemplatesAhead(isNew: boolean): void {
    const views = ['RoomViewController', ...neededViews(isNew, false)].map((name) => name.replace('Controller', ''));
    LoadViewTask.earlyTemplates.push(...views.map(loadTemplate));
  }

  protected async onExecute(): Promise<void> {
    const names = neededViews(this.isNew, inCupModule());
    const views = Entry.getManager(ViewManager);
    const room = currentRoom();
    const loads = names.map((name) => {
      const controller = Entry.getController(name);
      return controller && views?.preloadViewController(controller);
    });
    // Loads the prefab of the room, unless the room already exists.
    if (room && !room.getView()?.isValid()) {
      loads.push(
        views?.preloadViewController(room, (controller, template) => {
          const view = controller.getView();
          // An earlier attempt may have created the view in the meantime.
          if (!view || view.isValid()) return;
          const node = instantiate(template);
          view.vm_init(node);
          Entry.instance?.viewContainerForLayer(view.viewOptions?.viewLayer ?? ViewLayer.Root).addChild(node);
          controller.isViewVisible = true;
        }),
      );
    }
    await Promise.all(loads);
    for (const path of await Promise.all(LoadViewTask.earlyTemplates.splice(0))) {
      if (path) Entry.getManager(AssetsManager)?.releaseAsset(path, 'prefab');
    }
    this.onExecuteComplete(true);
  }
}

/** Loads the prefab of a view and returns its path. Returns undefined if it cannot be loaded. */
async function loadTemplate(view: string): Promise<string | undefined> {
  try {
    await loadClass(view);
    const path = createInstance<BaseView>(view)?.viewPrefabPath;
    if (path) await Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
    return path;
  } catch (error) {
    Logger.info(`The prefab of "${view}" could not be loaded early.`, error);
    return undefined;
  }
}
