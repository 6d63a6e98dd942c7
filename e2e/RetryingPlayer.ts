import type { Page } from 'playwright';
import type { FoundNode } from '#hosts/web/gameHandle';
import { CONNECTION_LOST_WINDOW, type PagePoint, Player, type Poll } from './Player';

/** A player with a bad connection: presses retry and restart buttons, and continues if the page reloads. */
export class RetryingPlayer extends Player {
  /** `pressesLeft` limits how often the player presses a retry button. */
  constructor(
    page: Page,
    private pressesLeft = Number.POSITIVE_INFINITY,
  ) {
    super(page);
  }

  override until<T>(what: string, poll: Poll<T>, seconds?: number): Promise<T> {
    const pollAgain = async () => {
      try {
        await this.pressRetry();
        return await poll();
      } catch (error) {
        if (/context was destroyed|navigat/i.test(String(error))) return undefined;
        throw error;
      }
    };
    return super.until(what, pollAgain, seconds);
  }

  override async touch(node: FoundNode): Promise<void> {
    await this.waitForConnection();
    await super.touch(node);
  }

  override async cell(cell: readonly [number, number]): Promise<PagePoint> {
    await this.waitForConnection();
    return super.cell(cell);
  }

  /** Waits until the message about the lost connection has closed, because it covers the game. */
  private waitForConnection(): Promise<true> {
    return this.until(
      'the message about the lost connection closes',
      async () => (await this.findVisible(CONNECTION_LOST_WINDOW)).length === 0,
    );
  }

  private async pressRetry(): Promise<void> {
    if (!this.pressesLeft) return;
    const [button] = [...(await this.findVisible('retry_btn')), ...(await this.findRestartButton())];
    if (button) await super.touch(button);
    const isPressed = await this.page.evaluate(() => {
      const message = document.getElementById('message');
      const isOffered = Boolean(message?.textContent?.includes('点这里'));
      if (isOffered) message?.click();
      return isOffered;
    });
    if (button || isPressed) this.pressesLeft--;
  }
}
