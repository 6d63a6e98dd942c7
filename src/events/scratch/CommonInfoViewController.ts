/*
 * Turns a question type into the texts and layout of a prompt and lets the caller wait for the
 * answer. `ask` starts the prompt and stays pending, the view calls `answer` on a click, and that
 * reply lets `ask` continue.
 */
import { viewController } from '#framework/classes/decorators';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { WindowPrompt } from '#framework/views/WindowPrompt';
import type { CommonInfoView } from './CommonInfoView';

/**
 * Questions to the player. "REFRESH" is about a new card, "SCRATCH" about opening all remaining cells. "GET_REWARD"
 * means that the big prize is already found.
 */
export enum CommonViewType {
  NONE = 0,
  GET_NOREWARD_AND_REFRESH = 1,
  GET_REWARD_AND_REFRESH = 2,
  /**
   * Asked when the big prize is still covered; `GET_REWARD_AND_SCRATCH` is used once it is found.
   */
  SCREATCH = 3,
  GET_REWARD_AND_SCRATCH = 4,
  NO_COIN = 5,
}

export interface PromptContent {
  readonly title: string;
  readonly info: string;
  readonly hasLargeCancelButton: boolean;
}

const { GET_NOREWARD_AND_REFRESH, GET_REWARD_AND_REFRESH, SCREATCH, GET_REWARD_AND_SCRATCH, NO_COIN } = CommonViewType;

const TEXTS: Readonly<Record<number, readonly [title: string, info: string]>> = {
  [GET_NOREWARD_AND_REFRESH]: ['scratch_refresh_tittle', 'no_scratched_reward_and_refresh'],
  [GET_REWARD_AND_REFRESH]: ['scratch_refresh_tittle', 'has_scratched_reward_and_refresh'],
  [SCREATCH]: ['scratch_reward_tittle', 'normal_scratch'],
  [GET_REWARD_AND_SCRATCH]: ['scratch_reward_tittle', 'scratched_reward_and_scratch'],
  [NO_COIN]: ['no_scratch_coin_tittle', 'has_no_scratch_coin'],
};
/**
 * These types activate `btn_container_1` in the view, the others `btn_container_2`.
 */
const LARGE_CANCEL_TYPES = [GET_NOREWARD_AND_REFRESH, GET_REWARD_AND_SCRATCH];

@viewController('CommonInfoViewController')
export class CommonInfoViewController extends BaseViewController<CommonInfoView> {
  private readonly question = new WindowPrompt<boolean>(this);

  /** Shows the prompt. Returns true if the player confirms. */
  async ask(type: CommonViewType, ...parameters: readonly string[]): Promise<boolean> {
    // `NONE` has no entry in `TEXTS`, so both label keys fall back to empty strings instead of
    // failing.
    const [title = '', info = ''] = TEXTS[type] ?? [];
    const agreed = await this.question.ask({
      title: i18nManager.getLabel(title),
      info: i18nManager.getLabel(info, parameters),
      hasLargeCancelButton: LARGE_CANCEL_TYPES.includes(type),
    } satisfies PromptContent);
    // A prompt that yields no answer counts as a refusal, so callers neither spend coins nor
    // replace the card.
    return agreed ?? false;
  }

  answer(yes: boolean): void {
    this.question.reply(yes);
  }
}
