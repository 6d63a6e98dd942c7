import { registerClass } from '#framework/registry';
import { DYPlatform } from './DYPlatform';
import type { MiniGame } from './MiniGame';
import { QQPlatform } from './QQPlatform';
import { HuaweiMiniPlatform, OppoPlatform, type QuickGame, VivoPlatform } from './quickGames';
import { WXPlatform } from './WXPlatform';

const MINI_GAMES = { WXPlatform, DYPlatform } as const;
const QUICK_GAMES = { HuaweiMiniPlatform, VivoPlatform, OppoPlatform } as const;

/** The runtimes that hand the game an object with their calls; one of them also plays games of WeChat's kind. */
export interface MiniRuntimes {
  readonly miniGame?: MiniGame;
  readonly isQQ?: boolean;
  readonly quickGame?: QuickGame;
}

/** Before the game starts: its platform finds the runtime under its own name. */
export function connectPlatform({ miniGame, isQQ = false, quickGame }: MiniRuntimes): void {
  for (const [name, Platform] of Object.entries(MINI_GAMES)) {
    const Own = isQQ && name === 'WXPlatform' ? QQPlatform : Platform;
    registerClass(name)(
      class extends Own {
        constructor() {
          super(miniGame ?? {});
        }
      },
    );
  }
  for (const [name, Platform] of Object.entries(QUICK_GAMES)) {
    registerClass(name)(
      class extends Platform {
        constructor() {
          super(quickGame ?? {});
        }
      },
    );
  }
}
