/** Functions that only a web page has. The web host sets them. */
export interface BrowserPage {
  /** Name of the device's system, such as "iOS", "Android" or "Windows". */
  readonly os: string;
  /** Address of the page without its query. */
  readonly address: string;
  readonly query: Readonly<Record<string, string>>;
  /** Removes parameters from the page's address, so that a reload does not handle them again. */
  removeQuery?(names: readonly string[]): void;
  copy(text: string): Promise<void>;
  /** Opens the device's share dialog. Returns false if no dialog has opened. */
  share?(title: string, url: string): Promise<boolean>;
  open(url: string): void;
  reload(): void;
  /** Moves the bar of the page's loading screen to `share` (0 to 1) in this many seconds. */
  showProgress?(share: number, seconds: number): void;
  /** Runs `run` when no other page of this browser is running it. Waits only a short time for a page that hangs. */
  runExclusively?<Result>(run: () => Promise<Result>): Promise<Result>;
  /** Vibrates for this many milliseconds, if the device can. */
  vibrate?(time: number): void;
}

export const device: { page?: BrowserPage } = {};
