import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { GameModule, ShareType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/host/ports';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { buildSettings } from '#platform/buildSettings';
import { PlatformManager } from '#platform/PlatformManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { statusBar } from '../otherControllers';
import type { PassRoomView } from './PassRoomView';
import { RoomShare } from './RoomShare';

const MAX_ANIMATION_SECONDS = 6;

const deviceSeconds = (): number => Math.floor(ports.clock.now() / 1000);

/** Skeleton of the first character in the current room. */
const heroOfRoom = () =>
  RoomInfoProvider.currentRoomViewController
    ?.getView()
    ?.getRoom()
    ?.thinkObj.find(({ character }) => character)?.character?.data;

/** Controls the celebrations: for a finished room, for a new room, and for solved puzzles. */
@registerClass('PassRoomViewController')
export class PassRoomViewController extends BaseViewController<PassRoomView> {
  private currentRoomId = '';
  private readonly share = new RoomShare();
  /** Path of the view's prefab if `preload` has loaded it. Otherwise "". */
  private preloadedPath = '';

  async preload(): Promise<void> {
    if (this.preloadedPath || !(await Entry.getManager(ViewManager)?.preloadViewController(this))) return;
    this.preloadedPath = this.view?.viewPrefabPath ?? '';
  }

  /** Celebrates a finished room. Resolves when the player continues to the next room. */
  async playCatHappyAnimation(currentRoomId: string, _nextRoomId?: string): Promise<void> {
    this.currentRoomId = currentRoomId;
    const view = await this.openView();
    await view?.playCongratulationAnimation('ChapterCompleted', heroOfRoom());
    await view?.waitForPass();
  }

  /** Celebrates the last room of the game. Resolves when the player closes the view. */
  async playHouseCompleted(roomId: string): Promise<void> {
    this.currentRoomId = roomId;
    const view = await this.openView();
    await view?.playCongratulationAnimation('ChapterCompleted', heroOfRoom());
    await view?.waitForOK();
  }

  async playNewRoomAnimation(roomId: string): Promise<void> {
    const name = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId)?.areaName;
    if (name) await this.playBrushAnimation(name);
  }

  async playBrushAnimation(i18nKey: string): Promise<void> {
    await (await this.openView())?.playBrushAnimation(i18nKey);
  }

  async playFailureAnimation(): Promise<void> {
    await (await this.openView())?.playFailureAnimation();
  }

  /** `maskOpacity` is the opacity of the dark background, from 0 to 1. */
  async playWellDoneAnimation(maskOpacity: number): Promise<void> {
    const view = await this.openView();
    view?.setMaskOpacity(255 * maskOpacity);
    await view?.playCongratulationAnimation('WellDone', heroOfRoom());
  }

  /** Shows the button that closes the view. Resolves when the view closes. */
  async showOKButton(): Promise<void> {
    await this.view?.waitForOK();
  }

  override viewDidDisappear(): void {
    this.share.reset();
    if (this.preloadedPath) Entry.getManager(AssetsManager)?.releaseAsset(this.preloadedPath, 'prefab');
    this.preloadedPath = '';
  }

  get shareRewardNumber(): number {
    return packNumber('roomShareDiamonds');
  }

  get hasGotShareReward(): boolean {
    return SceneHelper.getSceneData()?.hasGotShareReward ?? false;
  }

  /**
   * Starts to measure how long the player is outside of the game, because hosts don't report whether a room was shared.
   */
  startShare(): void {
    this.share.start(this.currentRoomId, deviceSeconds());
  }

  shareCurrentRoom(): void {
    this.startShare();
    this.shareRoomToFriend(this.currentRoomId, ShareType.CHAPTER_COMPLETE);
  }

  shareRoomToFriend(roomId: string, type: ShareType): void {
    const imageUrl = `${buildSettings.shareHost}/ormelMerge/wxshare/room/${roomId}.png`;
    PlatformManager.instance.platform?.share({ title: this.getShareTitle(roomId), imageUrl, query: '' }, type);
  }

  getShareTitle(roomId: string): string {
    const row = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId);
    const key = row && 'shareMsg' in row ? row.shareMsg : '';
    return key ? i18nManager.getLabel(key) : '';
  }

  override onAppEnterForeground(): void {
    if (!PlatformManager.instance.platform?.enablePassRoomShareReward()) return;
    const shareResult = this.share.endShare(RoomConfigController.curRoomId, deviceSeconds());
    if (this.hasGotShareReward || shareResult === 'none') return;
    if (shareResult === 'counts') this.addPowerAndPlayAnimaiton();
    else TipsManager.instance?.show('share_friend_failed');
  }

  /** Grants the reward for sharing a room. The player gets it once for each room. */
  addPowerAndPlayAnimaiton(): void {
    const scene = SceneHelper.getSceneData();
    const save = PlayerManager.instance?.userData;
    if (!scene || !save || scene.hasGotShareReward) return;
    scene.hasGotShareReward = true;
    save.resData.addResource(ResourceType.Power, this.shareRewardNumber, {
      isNotShowAnimation: true,
      getType: GetType.PassShare,
      price: 0,
    });
    PlayerManager.forceSync();
    void this.playGetPowerAnimation();
    this.view?.hideShareReward();
  }

  /** Animates the energy from the share button to its counter. Shows the status bar meanwhile. */
  async playGetPowerAnimation(): Promise<void> {
    const bar = statusBar();
    if (!bar) return;
    const gain = {
      resourceType: ResourceType.Power,
      addValue: this.shareRewardNumber,
      isNotShowAnimation: true,
      animationPoint: this.view?.shareButtonPosition,
    };
    setCountersAboveDim(true);
    bar.showStateUI();
    try {
      const landed = new Promise<void>((done) => bar.showResAnimation(gain, done, false));
      await waitAtMost(MAX_ANIMATION_SECONDS, 'The animation of the energy', landed);
    } finally {
      // If the player has closed the celebration in the meantime, the status bar must stay visible.
      if (this.isViewVisible) bar.hideStateUI();
      setCountersAboveDim(false);
    }
  }

  /** Opens the view. If this fails, returns undefined, and the caller continues without it. */
  private async openView(): Promise<PassRoomView | undefined> {
    await new Promise<void>((answered) => this.showView(undefined, () => answered()));
    return this.view?.isActive() ? this.view : undefined;
  }
}
