import type { PlayedEvent } from '#framework/awaited';
import type { BaseViewController } from '#framework/views/BaseViewController';

/* What orders ask of features that are still to be written, and what they pay to them. */

/** It may speak before an order is handed in. */
export interface OrderPrompt {
  /** Rejects when the player cancels. */
  showPrompt(): Promise<void>;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    SkyController: PlayedEvent & { readonly inRainbowEvent: boolean };

    RainbowAnimViewController: BaseViewController & { closeViewCall: (() => void) | undefined };
    RainbowTriggerViewController: BaseViewController;
  }
}
