/** What only a web page can do; the browser's host fills it in. */
export interface BrowserPage {
  /** The device's operating system: "iOS", "Android", "Windows"... */
  readonly os: string;
  /** Without its query. */
  readonly address: string;
  readonly query: Readonly<Record<string, string>>;
  /** Takes these out of the address, so that a reload does not bring them again. */
  removeQuery?(names: readonly string[]): void;
  copy(text: string): Promise<void>;
  /** Opens the device's own dialog; false when there is none, or it did not open. */
  share?(title: string, url: string): Promise<boolean>;
  open(url: string): void;
  reload(): void;
  /** The page's own loading screen, which is there before the game's, fills its bar so far in so many seconds. */
  showProgress?(share: number, seconds: number): void;
  /** What no two pages of this browser do at once; nobody waits for long for one that hangs. */
  runExclusively?<Result>(run: () => Promise<Result>): Promise<Result>;
  /** Milliseconds; not every device can. */
  vibrate?(time: number): void;
}

export const device: { page?: BrowserPage } = {};
