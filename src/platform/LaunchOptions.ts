/** How the game came to be shown, as far as the runtime tells. */
export interface LaunchOptions {
  readonly query?: Readonly<Record<string, string>>;
  /** The kind of entrance, by the runtime's own numbers. */
  readonly scene?: string | number;
  /** The app that has sent the player here. */
  readonly referrerInfo?: {
    readonly appId?: string;
    readonly extraData?: { readonly uid?: string | number; readonly errno?: string | number };
  };
  /** The page of the runtime's app, and the place on it, where the player has tapped. */
  readonly launch_from?: string;
  readonly location?: string;
}
