import type { Page } from 'playwright';
import type { FoundNode } from '#hosts/web/gameHandle';
import { type Look, type Place, Player, SIGN } from './Player';

/** Somebody on a bad line: he tries again wherever that is offered, and the page may begin anew meanwhile. */
export class StubbornPlayer extends Player {
  /** He presses no more often than that. */
  constructor(
    page: Page,
    private presses = Number.POSITIVE_INFINITY,
  ) {
    super(page);
  }

  override until<T>(what: string, look: Look<T>, seconds?: number): Promise<T> {
    const lookAgain = async () => {
      try {
        await this.tryAgain();
        return await look();
      } catch (error) {
        if (/context was destroyed|navigat/i.test(String(error))) return undefined;
        throw error;
      }
    };
    return super.until(what, lookAgain, seconds);
  }

  override async touch(thing: FoundNode): Promise<void> {
    await this.signGoes();
    await super.touch(thing);
  }

  override async cell(cell: readonly [number, number]): Promise<Place> {
    await this.signGoes();
    return super.cell(cell);
  }

  /** As long as the sign of a lost line lies over the game, no touch gets there. */
  private signGoes(): Promise<true> {
    return this.until('the sign goes by itself', async () => (await this.see(SIGN)).length === 0);
  }

  private async tryAgain(): Promise<void> {
    if (!this.presses) return;
    const [button] = await this.see('retry_btn');
    if (button) await super.touch(button);
    const isPressed = await this.page.evaluate(() => {
      const message = document.getElementById('message');
      const isOffered = Boolean(message?.textContent?.includes('点这里'));
      if (isOffered) message?.click();
      return isOffered;
    });
    if (button || isPressed) this.presses--;
  }
}
