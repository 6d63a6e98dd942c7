import type { Entry } from './Entry';

/** Something that exists once, lives as long as the game and takes part in its frames. `Entry` creates and drives it. */
export abstract class BaseManager {
  entry: Entry | undefined;
  private _inited = false;

  init(entry: Entry): void {
    this.entry = entry;
    this.onInit();
    this._inited = true;
  }

  destroy(): void {
    this._inited = false;
    this.onDestroy();
  }

  /** `dt` in seconds. */
  update(dt: number): void {
    this.onUpdate(dt);
  }

  lateUpdate(dt: number): void {
    this.onLateUpdate(dt);
  }

  get hasInited(): boolean {
    return this._inited;
  }

  onInit(): void {}
  onDestroy(): void {}
  onUpdate(_dt: number): void {}
  onLateUpdate(_dt: number): void {}
  onGameStart(): void {}
  onAppEnterForeground(): void {}
  onAppEnterBackground(): void {}
}
