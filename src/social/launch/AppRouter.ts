import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { launchQuery } from './launchQuery';

/** What the `on_show_call` event brings along. */
export interface ShowOptions {
  readonly query: Readonly<Record<string, string>>;
}

/** Tells the features that the game shows again, once its first screens have stood. Game starts it. */
@registerClass('AppRouter')
export class AppRouter {
  static warmUp(): void {
    Entry.onAppEnterForeground(AppRouter.announceShow);
  }

  private static readonly announceShow = (): void => {
    const options: ShowOptions = { query: launchQuery() };
    Entry.getManager(EventManager)?.dispatchEvent(EventName.ON_SHOW_CALL, options);
  };
}

declare module '#framework/Statics' {
  interface Statics {
    AppRouter: typeof AppRouter;
  }
}
