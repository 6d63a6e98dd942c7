import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import { opened } from './opened';

/** What the `on_show_call` event brings along. */
export type ShowOptions = LaunchOptions;

type Hear = (options: LaunchOptions) => void;

/**
 * Leads players who come by a link, another app or a card of the runtime to what they came for, and tells the features
 * each time that the game shows again. Game starts it once its first screens have stood.
 */
@registerClass('AppRouter')
export class AppRouter {
  private static readonly wechatShows: Hear[] = [];

  static warmUp(): void {
    const { platform } = PlatformManager.instance;
    if (!platform) return;
    const isWechat = platform.platformType() === PLATFORM_TYPE.MiniWechat;
    platform.onShow((options) => {
      if (isWechat) for (const hear of AppRouter.wechatShows) guarded(hear, options);
      opened.emit(options);
      Entry.getManager(EventManager)?.dispatchEvent(EventName.ON_SHOW_CALL, options);
    });
    opened.emit(platform.getLaunchOptions());
  }

  /** On WeChat alone, before anybody else hears of the show. */
  static listenMiniWechatShow(hear: Hear): void {
    AppRouter.wechatShows.push(hear);
  }
}

function guarded(hear: Hear, options: LaunchOptions): void {
  try {
    hear(options);
  } catch (error) {
    Logger.error('Who waited for the game to show again has failed.', error);
  }
}

declare module '#framework/Statics' {
  interface Statics {
    AppRouter: typeof AppRouter;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.ON_SHOW_CALL]: LaunchOptions;
  }
}
