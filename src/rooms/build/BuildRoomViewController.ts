import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { PropsModel } from '#config/generated/models';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { type Point, Rect } from '#engine/math';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RoomObjectModel } from '../config/RoomDefines';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { mainButtons, statusBar } from '../otherControllers';
import { type BuildItemData, type BuildLine, getProgress, hightStarIndex } from './BuildItemData';
import type { BuildRoomView } from './BuildRoomView';
import { RoomIcons } from './RoomIcons';

const MAX_ANIMATION_SECONDS = 5;
const MAX_CLOSE_SECONDS = 2;
/** The interval is short, because the player waits for the last star. */
const SECONDS_BETWEEN_STARS = 0.03;
/** Seconds for which the build waits after the reward animations have started. */
const REWARD_SECONDS = 0.5;

/** Returns the name of the icon for a stage. "" if its table has no icons. */
const iconOf = (row: RoomObjectModel | undefined): string => (row && 'buildpi' in row ? row.buildpi : '');

/** Controls the build window, and builds furniture with `buildRoomObject`. */
@registerClass('BuildRoomViewController')
export class BuildRoomViewController extends BaseViewController<BuildRoomView> {
  private readonly icons = new RoomIcons();

  get gameModule(): GameModule {
    return RoomInfoProvider.currentGameModule;
  }

  get roomId(): string {
    return RoomInfoProvider.getRoomId(this.gameModule);
  }

  get starName(): string {
    return `res_${RoomInfoProvider.getBuildStar(this.gameModule)}`;
  }

  get isBuilding(): boolean {
    return this.room?.isInRoomBuildProgress ?? false;
  }

  /** True if the player is in the last room of the game and has finished it. */
  get isHouseComplete(): boolean {
    return this.gameModule === GameModule.Main && (Entry.getController('RoomViewController')?.roomAllBuilt() ?? false);
  }

  /** Builds a piece of furniture. `animations` is the animation of the price and the rewards. */
  async buildRoomObject(row: RoomObjectModel, animations?: Promise<unknown>): Promise<void> {
    const { room } = this;
    if (!room || room.isInRoomBuildProgress) return;
    const hasShortcutButtons = !Entry.getController('SettingViewController')?.isCloseQuickUpgrade;
    if (hasShortcutButtons) room.hideAllShortcutButtons();
    mainButtons()?.hideGiftPackLayer(true);
    room.hideAllThinkViews();
    try {
      await room.runUnlockObjectProcess(row.id, this.getNextBuildRewardItemId(), this.closeAfter(animations));
    } finally {
      if (hasShortcutButtons) room.showAllShortcutButtons();
      room.showAllThinkViews();
    }
  }

  /**
   * Animates the stars that the player pays, and resolves when the last one has arrived. Calls `onStarted` at the start
   * of the animation.
   */
  costStarAnimation(amount: number, target: Point, onStarted?: () => void): Promise<void> {
    const counters = statusBar();
    if (!counters) return Promise.resolve();
    const resourceType = RoomInfoProvider.getBuildStar(this.gameModule);
    return new Promise((landed) => {
      counters.showUseResAnimation({
        upResModel: {
          resourceType,
          addValue: amount,
          animationPoint: counters.getTargetWorldPointByResType(resourceType),
          targetWorldPoint: target,
          everyDelay: SECONDS_BETWEEN_STARS,
        },
        call: landed,
      });
      onStarted?.();
    });
  }

  /** Id of the progress reward that the next build in the room gives. undefined if it gives none. */
  getNextBuildRewardItemId(): string | undefined {
    return SceneHelper.getNextBuildReward(this.gameModule);
  }

  async playGetItemAnimation(rewardId: string, from: Point): Promise<void> {
    const buttons = mainButtons();
    buttons?.showMergeItemAnimation();
    await buttons?.playGetMergeItemAnimation(rewardId, from);
  }

  /** Starts the animations of all rewards that a bundle contains. */
  async playGetBundleAnimation(rewardId: string, from: Point): Promise<void> {
    for (const reward of FunctionsUtils.convertConfigPropsToPbDatas(rewardId)) {
      FunctionsUtils.playGetRewardAnimation(reward, from);
    }
    await delayPromise(REWARD_SECONDS);
  }

  isBundle(rewardId: string): boolean {
    return PropsModel.getModelById(rewardId) !== undefined;
  }

  getRewardPosition(): Point | undefined {
    return this.view?.getRewardWorldPositon();
  }

  canRoomObjectBuild(row: RoomObjectModel): boolean {
    return this.room?.canRoomObjectBuild(row.id) ?? false;
  }

  constructBuildItemData(line: BuildLine): BuildItemData {
    const highest = this.hightStarIndex(line);
    const next = this.getRoomObjectModel(line);
    return {
      buildProgress: this.getProgress(false, line),
      nextProgress: this.getProgress(true, line),
      hightStarIndex: highest,
      curBuildName: iconOf(line[highest]),
      nextBuildName: iconOf(line[highest + 1]),
      roomObjectModel: next,
      canBuild: next !== undefined && this.canRoomObjectBuild(next),
    };
  }

  getRoomObjectModel(line: BuildLine): RoomObjectModel | undefined {
    return line.find(({ id }) => !this.isBuilt(id));
  }

  hightStarIndex(line: BuildLine): number {
    return hightStarIndex(line, this.isBuilt);
  }

  getProgress(next: boolean, line: BuildLine): number {
    return getProgress(next, line, this.isBuilt);
  }

  retrieveRoomObjectBuildIcon(roomId: string, iconName: string): Promise<SpriteFrame> {
    return this.icons.frame(roomId, iconName);
  }

  loadRoomBuildIconAtlas(roomId: string): Promise<SpriteAtlas> {
    return this.icons.load(roomId);
  }

  releaseRoomBuildIconAtlas(_roomId: string): void {
    this.icons.release();
  }

  /** Rectangle at which the tutorial points. */
  buildButtonShape(): Rect {
    return this.view?.buildButtonShape() ?? new Rect(0, 0, 0, 0);
  }

  playProgressAnimation(): void {
    this.view?.playProgressAnimation();
  }

  playRewardBoxAnimation(done: () => void): void {
    if (this.view) this.view.playRewardBoxAnimation(done);
    else done();
  }

  /** Called by the tutorial to build the first piece of furniture. */
  execute(): Promise<void> {
    return this.view?.execute() ?? Promise.resolve();
  }

  private get room() {
    return RoomInfoProvider.getRoomViewController(this.gameModule);
  }

  private readonly isBuilt = (objectId: string): boolean => this.room?.isObjectIdUnlocked(objectId) ?? false;

  /** Closes the window after the animation, so that the player sees the room. Does this even if the animation fails. */
  private async closeAfter(animations: Promise<unknown> | undefined): Promise<void> {
    try {
      await waitAtMost(MAX_ANIMATION_SECONDS, 'The animation of the price and the rewards', animations);
    } finally {
      if (this.view?.isActive()) this.hideView();
      for (let waited = 0; this.view?.isActive() && waited < MAX_CLOSE_SECONDS; waited += 0.05)
        await delayPromise(0.05);
    }
  }
}
