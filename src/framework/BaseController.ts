/** The lasting centre of one feature: others find it by name or class. `Entry` creates it. */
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
