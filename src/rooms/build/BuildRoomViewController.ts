import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { PropsModel } from '#config/generated/models';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { type Point, Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { waitAtMost } from '#framework/waitAtMost';
import type { RoomObjectModel } from '../config/RoomDefines';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { mainButtons, statusBar } from '../otherControllers';
import { type BuildItemData, type BuildLine, getProgress, hightStarIndex } from './BuildItemData';
import type { BuildRoomView } from './BuildRoomView';
import { RoomIcons } from './RoomIcons';

/** Seconds, at most, for what flies, and for the dialog to close. */
const MAX_ANIMATION_SECONDS = 5;
const MAX_CLOSE_SECONDS = 2;
/** Seconds between two stars that pay for a build: the player waits for the last one. */
const SECONDS_BETWEEN_STARS = 0.03;
/** For rewards on their way, before the build begins. */
const REWARD_SECONDS = 0.5;

/** Only some kinds of rooms name pictures. */
const iconOf = (row: RoomObjectModel | undefined): string => (row && 'buildpi' in row ? row.buildpi : '');

/** Where stars become furniture: the build dialog, and building as every other feature orders it. */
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

  /** All is built, and the next room is still to come. */
  get isHouseComplete(): boolean {
    return this.gameModule === GameModule.Main && (Entry.getController('RoomViewController')?.roomAllBuilt() ?? false);
  }

  /** Shows the build when what is spent and won has flown; `spending` and the dialog go with it. */
  async buildRoomObject(row: RoomObjectModel, spending?: Promise<unknown>): Promise<void> {
    const { room } = this;
    if (!room || room.isInRoomBuildProgress) return;
    const quick = !Entry.getController('SettingViewController')?.isCloseQuickUpgrade;
    if (quick) room.hideAllShortcutButtons();
    mainButtons()?.hideGiftPackLayer(true);
    room.hideAllThinkViews();
    try {
      await room.runUnlockObjectProcess(row.id, this.getNextBuildRewardItemId(), this.closeAfter(spending));
    } finally {
      if (quick) room.showAllShortcutButtons();
      room.showAllThinkViews();
    }
  }

  /** Ends when the last coin has landed; `onStarted` hears of the flight at once. */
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

  /** What the room gives for its progress with the next build. */
  getNextBuildRewardItemId(): string | undefined {
    return SceneHelper.getNextBuildReward(this.gameModule);
  }

  async playGetItemAnimation(rewardId: string, from: Point): Promise<void> {
    const buttons = mainButtons();
    buttons?.showMergeItemAnimation();
    await buttons?.playGetMergeItemAnimation(rewardId, from);
  }

  /** What a bundle holds sets off to its counters. */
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

  /** What the guide points at. */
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

  /** The guide builds the first thing for the player. */
  execute(): Promise<void> {
    return this.view?.execute() ?? Promise.resolve();
  }

  private get room() {
    return RoomInfoProvider.getRoomViewController(this.gameModule);
  }

  private readonly isBuilt = (objectId: string): boolean => this.room?.isObjectIdUnlocked(objectId) ?? false;

  /** The room must be free to be seen, whatever became of the flights. */
  private async closeAfter(spending: Promise<unknown> | undefined): Promise<void> {
    try {
      await waitAtMost(MAX_ANIMATION_SECONDS, 'The flights of a build', spending);
    } finally {
      if (this.view?.isActive()) this.hideView();
      for (let waited = 0; this.view?.isActive() && waited < MAX_CLOSE_SECONDS; waited += 0.05)
        await delayPromise(0.05);
    }
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    BuildRoomViewController: BuildRoomViewController;
  }
}
