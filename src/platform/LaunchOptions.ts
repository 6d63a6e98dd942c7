/** How the player has opened the game or returned to it, as far as the runtime reports it. */
export interface LaunchOptions {
  readonly query?: Readonly<Record<string, string>>;
  /** How the player has opened the game, as an id of the runtime. */
  readonly scene?: string | number;
  /** The app from which the player has come. */
  readonly referrerInfo?: {
    readonly appId?: string;
    readonly extraData?: { readonly uid?: string | number; readonly errno?: string | number };
  };
  /**
   * The page of the runtime's app from which the player has opened the game, such as "homepage". `location` is the part
   * of that page, such as "sidebar_card".
   */
  readonly launch_from?: string;
  readonly location?: string;
}
