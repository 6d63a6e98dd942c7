/**
 * Base class for the logic of a feature. `Entry` has one instance of each controller, and others find it by class or
 * name.
 */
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
