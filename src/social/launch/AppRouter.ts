/*
 * Passes on how the game was opened. `warmUp` reports the launch options once and subscribes to
 * later resumes, which go to the WeChat callbacks, then to `gameOpened`, then out as an event.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { gameOpened } from './gameOpened';

/** Data of the event `on_show_call`. */
export type ShowOptions = LaunchOptions;

type ShowCallback = (options: LaunchOptions) => void;

/** Tells other features that the game was opened or resumed, and how, such as with a link. */
@registerClass('AppRouter')
export class AppRouter {
  /**
   * Shared by the whole game. Callbacks are only added, so each stays until the game ends.
   */
  private static readonly wechatCallbacks: ShowCallback[] = [];

  static warmUp(): void {
    const { platform } = PlatformManager.instance;
    if (!platform) return;
    const isWechat = platform.platformType() === PLATFORM_TYPE.MiniWechat;
    platform.onShow((options) => {
      // The list is read at each resume, so callbacks added after `warmUp` are called too.
      if (isWechat) for (const callback of AppRouter.wechatCallbacks) callOrLog(callback, options);
      gameOpened.emit(options);
      Entry.getManager(EventManager)?.dispatchEvent(EventName.ON_SHOW_CALL, options);
    });
    // The launch itself reaches only `gameOpened`, not the callbacks or the event.
    gameOpened.emit(platform.getLaunchOptions());
  }

  /** Adds a callback that is called when the game is resumed on WeChat. */
  static listenMiniWechatShow(callback: ShowCallback): void {
    AppRouter.wechatCallbacks.push(callback);
  }
}

/**
 * Catches the error of one callback, so that the others, `gameOpened` and the event still get
 * their turn.
 */
function callOrLog(callback: ShowCallback, options: LaunchOptions): void {
  try {
    callback(options);
  } catch (error) {
    Logger.error('A callback for resuming the game has failed.', error);
  }
}

declare module '#framework/classes/Statics' {
  interface Statics {
    AppRouter: typeof AppRouter;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.ON_SHOW_CALL]: LaunchOptions;
  }
}
