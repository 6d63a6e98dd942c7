import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { WindowPrompt } from '#framework/views/WindowPrompt';
import type { ZodiacTipsView } from './ZodiacTipsView';

/** Asks before the sign of the year goes for the common gift. */
@viewController('ZodiacTipsViewController')
export class ZodiacTipsViewController extends BaseViewController<ZodiacTipsView> {
  private readonly question = new WindowPrompt<boolean>(this);

  /** However the window closes, only its "yes" is one. */
  async confirm(): Promise<boolean> {
    return (await this.question.ask()) ?? false;
  }

  answer(isSure: boolean): void {
    this.question.reply(isSure);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ZodiacTipsViewController: ZodiacTipsViewController;
  }
}
