/** Functions of the browser's page. The web host sets them. */
export interface BrowserPage {
  /** Name of the device's system, such as "iOS", "Android" or "Windows". */
  readonly os: string;
  /** Address of the page without its query. */
  readonly address: string;
  readonly query: Readonly<Record<string, string>>;
  /** Removes parameters from the page's address, so that a reload does not handle them again. */
  removeQuery?(names: readonly string[]): void;
  copy(text: string): Promise<void>;
  /** Opens the device's share dialog. "failed" means that no dialog has opened. */
  share?(title: string, url: string): Promise<'shared' | 'cancelled' | 'failed'>;
  open(url: string): void;
  reload(): void;
  /** Animates the page's loading bar to `share`, a number from 0 to 1. The animation takes `seconds`. */
  showProgress?(share: number, seconds: number): void;
  /**
   * Calls `run`, if possible when no other tab of this browser is running it. Waits for the other tab only a few
   * seconds.
   */
  runExclusively?<Result>(run: () => Promise<Result>): Promise<Result>;
  /**
   * Asks the other tabs of this browser to close their connection, and calls `onOtherTab` if another tab asks for it
   * later.
   */
  takeOverSession?(onOtherTab: () => void): void;
  /** Vibrates for this many milliseconds, if possible. */
  vibrate?(time: number): void;
}

export const device: { page?: BrowserPage } = {};
