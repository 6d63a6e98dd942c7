/*
 * Collects the controllers that register themselves in the constructor of
 * `BaseActivityController`, and passes the start of the game and its own destruction on to them in
 * the order of registration.
 */
import { BaseManager } from '#framework/classes/BaseManager';
import { manager } from '#framework/classes/decorators';
import type { BaseActivityController } from './BaseActivityController';

/** Starts the rules of live events when the game starts. */
@manager('ActivityCtrlManager')
export class ActivityCtrlManager extends BaseManager {
  private controllers: BaseActivityController[] = [];

  registerActivityController(controller: BaseActivityController): void {
    this.controllers.push(controller);
  }

  /**
   * Reaches only controllers registered by now; a later one catches up in its own `gameStart`.
   */
  override onGameStart(): void {
    for (const controller of this.controllers) controller.$onActivityGameStart();
  }

  override onDestroy(): void {
    for (const controller of this.controllers) controller.$onActivityDestroy();
    this.controllers = [];
  }
}
