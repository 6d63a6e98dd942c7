import type { VideoHost } from './ads/VideoAd';
import type { Asked } from './MiniGame';

type Ask<Options, Answer> = (options: Options & Asked<Answer>) => void;

/** What the quick-game runtimes of phone makers offer, as far as this game uses it. */
export interface QuickGame extends VideoHost {
  vibrateShort?(): void;
  vibrateLong?(): void;
  setClipboardData?: Ask<{ readonly data?: string; readonly text?: string }, unknown>;
  exitApplication?(options?: object): void;
  getLaunchOptionsSync?(): Readonly<Record<string, string>>;
  hasShortcutInstalled?: Ask<object, boolean>;
  installShortcut?: Ask<object, unknown>;
}
