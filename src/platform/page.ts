/** What only a web page can do; the browser's host fills it in. */
export interface Page {
  /** The device's operating system: "iOS", "Android", "Windows"... */
  readonly os: string;
  /** Without its query. */
  readonly address: string;
  readonly query: Readonly<Record<string, string>>;
  copy(text: string): Promise<void>;
  open(url: string): void;
  reload(): void;
  /** Milliseconds; not every device can. */
  vibrate?(time: number): void;
}

export const device: { page?: Page } = {};
