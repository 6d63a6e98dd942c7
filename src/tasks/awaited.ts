import type { BaseConfigModel } from '#config/BaseConfigModel';
import type { LiveEvent, PlayedEvent, ThemedEvent } from '#framework/awaited';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { PassCardData } from '#schema/pb';

/* What orders ask of features that are still to be written, and what they pay to them. */

/** The pass of a live event: points raise its level, each level pays rewards. */
interface Pass extends LiveEvent, BaseViewController {
  readonly levelOK: boolean;
  /** Its record of the present run, in the live save. */
  readonly passCardData: PassCardData | undefined;
}

/** It may speak before an order is handed in. */
export interface OrderPrompt {
  /** Rejects when the player cancels. */
  showPrompt(): Promise<void>;
}

interface GoldenPig extends LiveEvent {
  readonly activityData: { readonly activityId: string } | undefined;
  isCanPlay(): boolean;
  /** Beans that an order pays. */
  getRewardBeanCount(stars: number, taskType: number): number;
  addResourceCount(count: number): void;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    SummerPasscardViewController: { getPasscardDataByCupId(cupId: string): PassCardData | undefined };
    LoverPassCardViewController: Pass;
    ChefPassCardViewController: Pass & {
      /** The level of the pass from which card orders come to the chef's board. */
      readonly unlockLevel: number;
      readonly cardTaskUnlock: boolean;
    };
    PetPassCardViewController: Pass;
    /** The workshop's. */
    SpritePassCardViewController: Pass;
    GoldenPigPassCardViewController: Pass;

    SpaceTravelController: LiveEvent & {
      readonly levelCanPlay: boolean;
      /** 0 until the player has joined. */
      readonly spaceStatus: number;
    };
    SkyController: PlayedEvent & { readonly inRainbowEvent: boolean };
    FansWarController: PlayedEvent;
    CandyController: ThemedEvent & { canPlay(): boolean };
    YuanXiaoController: PlayedEvent & { canPlay(): boolean; inActivity(): boolean };
    GoddessDayController: PlayedEvent & { canPlay(): boolean };
    ScratchController: ThemedEvent & { isActivityValid(): boolean };
    GoldenPigController: GoldenPig;
    DreamActivityController: { readonly inActivity: boolean };

    CupAchieveTaskController: { tryAddValue(kind: number, amount: number): void };

    ChristmasTaskCompletePromptViewController: OrderPrompt & { readonly isCanShow: boolean };
    BalloonTaskCompletePromptViewController: OrderPrompt;
    RainbowAnimViewController: BaseViewController & { closeViewCall: (() => void) | undefined };
    RainbowTriggerViewController: BaseViewController;
    GetCupViewController: BaseViewController;
    WorkshopSettleViewController: BaseViewController & {
      configs: readonly BaseConfigModel[];
      settleData: object | undefined;
    };
  }
}
