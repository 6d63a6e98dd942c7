/** Base class for the logic of a feature. `Entry.getController()` finds a controller by its class or name. */
export abstract class BaseController {
  init(): void {
    this.onInit();
  }

  destroy(): void {
    this.onDestroy();
  }

  gameStart(): void {
    this.onGameStart();
  }

  onInit(): void {}
  onDestroy(): void {}
  onGameStart(): void {}
  onAppEnterForeground(): void {}
  onAppEnterBackground(): void {}
}
