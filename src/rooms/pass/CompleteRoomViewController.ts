import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { RoomConfigController } from '../config/RoomConfigController';
import { statusBar } from '../otherControllers';
import { RoomResourceLoader } from '../RoomResourceLoader';
import type { CompleteRoomView } from './CompleteRoomView';

/** Seconds until downloaded files of a closed room are deleted. */
const KEEP_DOWNLOAD_SECONDS = 10;

/** Controls the window that shows a finished room again. Open it with `showFinishedRoom`. */
@registerClass('CompleteRoomViewController')
export class CompleteRoomViewController extends BaseViewController<CompleteRoomView> {
  /** Loads the room for this window only. The room page can show the same room with another loader. */
  loader: RoomResourceLoader | undefined;
  private readonly deletionTimers = new Map<string, number>();

  /** Opens the window. Resolves when the room is visible, or when the window or the room could not be loaded. */
  async showRoomWithId(roomId: string): Promise<void> {
    this.releaseLoader();
    this.cancelReleaseRoom(roomId);
    this.loader = RoomResourceLoader.createRoomLoaderForId(roomId);
    await new Promise<void>((opened) => this.showView(undefined, () => opened()));
    await this.view?.loading;
  }

  /** Releases the room. Downloaded files are deleted a few seconds later, unless the room is needed then. */
  releaseLoader(): void {
    const { loader } = this;
    this.loader = undefined;
    loader?.release();
    this.releaseRoom(loader?.roomId ?? '');
  }

  releaseRoom(roomId: string): void {
    if (!roomId) return;
    this.cancelReleaseRoom(roomId);
    const timer = Entry.getManager(TimerManager)?.delayCall(KEEP_DOWNLOAD_SECONDS, () => {
      this.deletionTimers.delete(roomId);
      if (roomId !== RoomConfigController.curRoomId) RoomResourceLoader.deleteAllAssetBundleForRoomId(roomId);
    });
    if (timer) this.deletionTimers.set(roomId, timer);
  }

  cancelReleaseRoom(roomId: string): void {
    const timer = this.deletionTimers.get(roomId);
    if (timer) Entry.getManager(TimerManager)?.cancel(timer);
    this.deletionTimers.delete(roomId);
  }

  override viewWillAppear(): void {
    statusBar()?.hideStateUI(true);
  }

  override viewDidDisappear(): void {
    statusBar()?.showStateUI(true);
  }
}
