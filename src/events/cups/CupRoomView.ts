import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import type { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { BaseRoomView } from '#rooms/view/BaseRoomView';
import type { CupRoomViewController } from './CupRoomViewController';

/** The page with the room of the current cup. */
@registerClass('CupRoomView')
export class CupRoomView extends BaseRoomView {
  readonly gameModule = GameModule.Cup;

  override viewPrefabDirectory(): string {
    return 'remote/-cup/room';
  }

  override onInit(): void {
    this.setupRecyleAnimationPrefabs();
    // Creates a new loader if the old one was released together with an earlier page.
    this.controller.constructLoader();
    void this.loadAllRoomResources();
  }

  override onDestroy(): void {
    this.controller.destroyRoom(this.getRoom(), this.loader);
  }

  get roomId(): string {
    return this.controller.roomId;
  }

  get loader(): RoomResourceLoader | undefined {
    return this.controller.loader;
  }

  get unlockedObjectIds(): readonly string[] {
    return this.controller.sceneData?.builtObjects ?? [];
  }

  private get controller(): CupRoomViewController {
    return this.viewController as CupRoomViewController;
  }
}
