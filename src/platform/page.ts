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
  /** Opens the device's share dialog. Returns false if that fails. */
  share?(title: string, url: string): Promise<boolean>;
  open(url: string): void;
  reload(): void;
  /** Moves the bar of the page's loading screen to `share` (0 to 1) in this many seconds. */
  showProgress?(share: number, seconds: number): void;
  /** Runs `run`. If possible, first waits until no other page of this browser runs it, but not for long. */
  runExclusively?<Result>(run: () => Promise<Result>): Promise<Result>;
  /** Vibrates for this many milliseconds, if possible. */
  vibrate?(time: number): void;
}

export const device: { page?: BrowserPage } = {};
