import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { TimerManager } from '#framework/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { RoomConfigController } from '../config/RoomConfigController';
import { statusBar } from '../otherControllers';
import { RoomResourceLoader } from '../RoomResourceLoader';
import type { CompleteRoomView } from './CompleteRoomView';

/** Seconds that the download of a watched room is kept. */
const KEEP_DOWNLOAD_SECONDS = 10;

/** Shows a room that was finished earlier; whoever opens it has closed the curtain. */
@registerClass('CompleteRoomViewController')
export class CompleteRoomViewController extends BaseViewController<CompleteRoomView> {
  /** Its own, so that giving it back takes nothing from the same room on the home screen. */
  loader: RoomResourceLoader | undefined;
  private readonly releases = new Map<string, number>();

  showRoomWithId(roomId: string): void {
    this.dropLoader();
    this.cancelReleaseRoom(roomId);
    this.loader = RoomResourceLoader.createRoomLoaderForId(roomId);
    this.showView();
  }

  /** Gives the room back, and frees its download a little later. */
  dropLoader(): void {
    const { loader } = this;
    this.loader = undefined;
    loader?.release();
    this.releaseRoom(loader?.roomId ?? '');
  }

  releaseRoom(roomId: string): void {
    if (!roomId) return;
    this.cancelReleaseRoom(roomId);
    const timer = Entry.getManager(TimerManager)?.delayCall(KEEP_DOWNLOAD_SECONDS, () => {
      this.releases.delete(roomId);
      if (roomId !== RoomConfigController.curRoomId) RoomResourceLoader.deleteAllAssetBundleForRoomId(roomId);
    });
    if (timer) this.releases.set(roomId, timer);
  }

  cancelReleaseRoom(roomId: string): void {
    const timer = this.releases.get(roomId);
    if (timer) Entry.getManager(TimerManager)?.cancel(timer);
    this.releases.delete(roomId);
  }

  override viewWillAppear(): void {
    statusBar()?.hideStateUI(true);
  }

  override viewDidDisappear(): void {
    statusBar()?.showStateUI(true);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CompleteRoomViewController: CompleteRoomViewController;
  }
}
