import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { BuildType } from '../config/RoomDefines';
import { Room } from '../parts/Room';
import { playPuzzleAnimations } from '../puzzle/playPuzzleAnimations';
import type { RoomResourceLoader } from '../RoomResourceLoader';
import type { CompleteRoomViewController } from './CompleteRoomViewController';

/** Shows a finished room, and plays its build animations again. */
@registerClass('CompleteRoomView')
export class CompleteRoomView extends BaseView {
  /** Resolves to the room when it is visible, or to undefined if it could not be loaded. */
  loading: Promise<Room | undefined> = Promise.resolve(undefined);
  private room: Room | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  override onOpen(): void {
    const { loader } = this.controller;
    this.room?.destroy();
    this.room = undefined;
    this.loading = this.placeRoom(loader).catch((error: unknown) => this.reportError(loader, error));
  }

  override onDestroy(): void {
    this.controller.releaseLoader();
  }

  /** Plays the build animations of the room. Waits until it is loaded. */
  async replayBuilds(): Promise<void> {
    const { loader } = this.controller;
    const room = await this.loading;
    await delayPromise(0.5);
    if (!room || !this.isShowing(loader)) return;
    try {
      if (RoomConfigController.isActivityRoom(room.roomId)) await this.replayEvent(room);
      else await room.playCompleteAnimationInSequence();
    } catch (error) {
      this.reportError(loader, error);
    }
  }

  private get controller(): CompleteRoomViewController {
    return this.viewController as CompleteRoomViewController;
  }

  /** False if the player has closed the window or opened another room in it. */
  private isShowing(loader: RoomResourceLoader | undefined): boolean {
    return this.isValid() && loader !== undefined && loader === this.controller.loader;
  }

  /** Tells the player that the room could not be shown, unless the window was closed in the meantime. */
  private reportError(loader: RoomResourceLoader | undefined, error: unknown): undefined {
    if (!this.isShowing(loader)) return;
    Logger.error(`The room ${loader?.roomId} could not be shown again.`, error);
    TipsManager.instance?.show('UI_wlyc');
  }

  private async placeRoom(loader: RoomResourceLoader | undefined): Promise<Room | undefined> {
    if (!loader) return undefined;
    const template = await loader.loadRoomBasePrefab();
    const container = this.getNodeWithName('room_container');
    if (!this.isShowing(loader) || !container) return undefined;
    const node = instantiate(template);
    container.addChild(node);
    const room = new Room(this);
    room.bindNode(node);
    room.roomId = loader.roomId;
    room.roomLoader = loader;
    this.room = room;
    await room.showObjectsWithoutAnimation([]);
    playPuzzleAnimations(room.roomEditor?.successPuzzleAnimations, loader);
    return room;
  }

  /** Plays the builds in the order of their ids, without the talks. */
  private async replayEvent(room: Room): Promise<void> {
    const ids = [...new Set(room.buildCompDatas.flatMap(({ objectIds }) => objectIds))];
    for (const id of ids.sort((a, b) => Number(a) - Number(b))) {
      const row = RoomConfigController.getActivityRoomObjectConfig(id);
      if (row && row.buildtype !== BuildType.DIALOG) await room.playObjectCompleteAnimationWithId(id);
    }
  }
}
