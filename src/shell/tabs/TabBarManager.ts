import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { boardPage } from '#common/tabs/boardPage';
import { moduleChanged } from '#common/tabs/moduleChanged';
import type { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import { instantiate } from '#engine/prefab/instantiate';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import { MaskManager } from '#framework/views/MaskManager';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import type { BaseTabViewController } from './BaseTabViewController';

/**
 * Manages the modules of the game (the main game and the cups), and changes between them. Each module has its own tabs.
 */
@registerClass('TabBarManager')
export class TabBarManager extends BaseManager {
  private module = GameModule.None;
  private readonly controllers = new Map<GameModule, BaseTabViewController>();

  get currentGameModule(): GameModule {
    return this.module;
  }

  get isInMainModule(): boolean {
    return this.module === GameModule.Main;
  }

  get isInCupModule(): boolean {
    return this.module === GameModule.Cup;
  }

  get currentTabViewController(): BaseTabViewController | undefined {
    return this.controllers.get(this.module);
  }

  /** Selects the module with which the game starts: a cup or the main game. */
  chooseModule(): void {
    const inCup = Boolean(PlayerManager.instance?.userData.cupData?.curCupId) && this.controllers.has(GameModule.Cup);
    this.setModule(inCup ? GameModule.Cup : GameModule.Main);
  }

  warmUp(): void {
    this.currentTabViewController
      ?.enter()
      .catch((error: unknown) => Logger.error('The tabs could not be opened.', error));
  }

  registerTabViewController(module: GameModule, controller: BaseTabViewController | undefined): void {
    if (!controller) throw new Error(`tabViewController ${controller} is null`);
    if (this.controllers.has(module)) throw new Error(`tabBarModule ${module} already registered`);
    this.controllers.set(module, controller);
  }

  lookupTabViewController(module: GameModule): BaseTabViewController | undefined {
    return this.controllers.get(module);
  }

  /** Changes the module. If an error occurs, restores the old module, shows a message, and rejects. */
  async switchBetween(source: GameModule, target: GameModule, cupId = '', stage?: TabStage): Promise<void> {
    const to = this.controllers.get(target);
    if (!to) {
      Logger.warn(`The module ${GameModule[target]} has no tabs to switch to.`);
      return;
    }
    const from = this.controllers.get(source);
    Logger.debug(`Switch from: ${from?.viewName ?? ''} to: ${to.viewName}, ${cupId ? `cupId: ${cupId}` : 'None'}`);
    const masks = Entry.getManager(MaskManager);
    const mask = masks?.showMaskInLayer({ viewLayer: ViewLayer.Top, maskOpacity: 0 });
    const curtain = Entry.getController('AnimationViewController');
    const oldState = { module: this.module, cupId: PlayerManager.instance?.userData.cupData?.curCupId ?? '' };
    Entry.getManager(ViewManager)?.windowRequests.cancelAll();
    try {
      await from?.finishPageChange();
      await new Promise<void>((closed) => (curtain ? curtain.playCloseCurtainAnimation(closed) : closed()));
      const buildWindow = Entry.getController('BuildRoomViewController');
      // Closes the window before it is destroyed, because `hideView` shows the buttons again that the window has
      // hidden.
      buildWindow?.hideView();
      buildWindow?.destroyView();
      if (target === GameModule.Main) setCurrentCup('');
      else if (cupId) setCurrentCup(cupId);
      this.setModule(target);
      await this.openModule(from, to, stage);
      playMusic();
    } catch (error) {
      setCurrentCup(oldState.cupId);
      this.setModule(oldState.module);
      refreshButtons();
      await from?.enter();
      TipsManager.instance?.show('UI_wlyc');
      throw error;
    } finally {
      // From now on, the transition itself blocks touches on what it covers.
      masks?.hideMask(mask);
      await new Promise<void>((opened) => (curtain ? curtain.playOpenCurtainAnimation(opened) : opened()));
    }
    PlayerManager.sync();
  }

  jumpToMainBoard(): void {
    if (this.isInMainModule) this.currentTabViewController?.showViewController(TabStage.Board);
    else if (this.isInCupModule) {
      this.switchBetween(GameModule.Cup, GameModule.Main, '', TabStage.Board).catch((error: unknown) =>
        Logger.error('The main board could not be opened.', error),
      );
    }
  }

  private async openModule(
    from: BaseTabViewController | undefined,
    to: BaseTabViewController,
    stage: TabStage | undefined,
  ): Promise<void> {
    // If the tabs can't be loaded, the module must not open.
    await Entry.getManager(ViewManager)?.preloadViewController(to);
    this.roomPage?.enter();
    refreshButtons();
    if (stage === undefined || stage === TabStage.Room) {
      if (await loadPage(this.roomPage)) await this.roomPage?.loadAllRoomResources();
    } else if (stage === TabStage.Board) await loadPage(boardPage.ask());
    from?.exit();
    to.defaultTabStage = stage ?? TabStage.Room;
    await to.enter(stage);
  }

  private get roomPage() {
    return Entry.getController(this.isInCupModule ? 'CupRoomViewController' : 'RoomViewController');
  }

  private setModule(module: GameModule): void {
    this.module = module;
    moduleChanged.emit(module);
  }
}

/** Updates the status bar and the buttons beside the room, because they depend on the module. */
function refreshButtons(): void {
  refreshRedDots(RedDotType.CanUnlockCurRoomObject);
  Entry.getController('StatusBarViewController')?.refreshCurrentBuildStarUI();
  Entry.getController('MainViewController')?.refreshProgressBar();
  Entry.getController('MainViewController')?.refreshChapterEntrance();
  Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
}

/** Reads the save at each call, because it can be replaced during a transition. */
function setCurrentCup(cupId: string): void {
  const cups = PlayerManager.instance?.userData.cupData;
  if (cups) cups.curCupId = cupId;
}

/** Creates the view of a page behind the transition. Resolves to false if the view already exists. */
async function loadPage(page: TabBarViewController | undefined): Promise<boolean> {
  if (!page || page.getView()?.isValid()) return false;
  const template = await Entry.getManager(ViewManager)?.preloadViewController(page);
  const view = page.getView();
  if (!template || !view) return false;
  const node = instantiate(template);
  view.vm_init(node);
  Entry.instance?.viewContainerForLayer(view.viewOptions?.viewLayer ?? ViewLayer.Root).addChild(node);
  page.isViewVisible = true;
  return true;
}

function playMusic(): void {
  const audio = Entry.getManager(AudioManager);
  audio?.stopMusic();
  audio?.playMusic(audio.getCurBGM());
}
