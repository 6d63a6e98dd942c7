import type { Point } from '#engine/math';
import type { LiveEvent, PlayedEvent } from '#framework/awaited';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { PassCardData } from '#schema/pb';

/* What orders ask of features that are still to be written, and what they pay to them. */

/** The pass of a live event: points raise its level, each level pays rewards. */
export interface Pass extends LiveEvent, BaseViewController {
  readonly isPlayable: boolean;
  /** Its level. */
  readonly reached: number;
  /** Its record of the present run, in the live save. */
  readonly passCardData: PassCardData | undefined;
  addPoints(points: number): void;
  /** They fly in from a place in the world. */
  announce(points: number, from: Point): void;
}

/** It may speak before an order is handed in. */
export interface OrderPrompt {
  /** Rejects when the player cancels. */
  showPrompt(): Promise<void>;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    ChefPassCardViewController: Pass;

    SpaceTravelController: PlayedEvent & {
      /** 0 until the player has joined. */
      readonly spaceStatus: number;
    };
    SkyController: PlayedEvent & { readonly inRainbowEvent: boolean };

    ChristmasTaskCompletePromptViewController: OrderPrompt & { readonly isCanShow: boolean };
    RainbowAnimViewController: BaseViewController & { closeViewCall: (() => void) | undefined };
    RainbowTriggerViewController: BaseViewController;
    GetCupViewController: BaseViewController;
  }
}
