import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { WindowPrompt } from '#framework/views/WindowPrompt';
import type { ZodiacTipsView } from './ZodiacTipsView';

/** Asks for confirmation before the sign of the current year is exchanged for the normal reward. */
@viewController('ZodiacTipsViewController')
export class ZodiacTipsViewController extends BaseViewController<ZodiacTipsView> {
  private readonly question = new WindowPrompt<boolean>(this);

  /** Returns true only if the player taps "yes". */
  async confirm(): Promise<boolean> {
    return (await this.question.ask()) ?? false;
  }

  answer(isSure: boolean): void {
    this.question.reply(isSure);
  }
}
