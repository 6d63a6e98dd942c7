import { Newcomer } from './Newcomer';

const TAP_AGAIN_SECONDS = 3;

/** Buys diamonds, and watches a video for energy. */
export class Customer extends Newcomer {
  async buyDiamonds(): Promise<void> {
    await this.payForDiamonds();
    await this.closeAll();
  }

  /** Returns as soon as the diamonds are granted. */
  async payForDiamonds(): Promise<void> {
    const { player } = this;
    const { diamonds } = await player.state();
    await this.open('store_item_btn', 'diamond_layer/plus');
    await player.settle();
    await player.tap('store_item_btn');
    await player.until('the diamonds are granted', async () => (await player.state()).diamonds > diamonds);
  }

  async watchVideo(): Promise<void> {
    const { player } = this;
    const { energy } = await player.state();
    await this.open('video_btn', 'power_layer/plus');
    await player.settle();
    await player.tap('video_btn');
    await player.until('the energy is granted', async () => (await player.state()).energy > energy);
    await this.closeAll();
  }

  protected async open(wanted: string, button: string): Promise<void> {
    const { player } = this;
    await player.until(`"${wanted}" is open`, async () => {
      if ((await player.findVisible(wanted)).length) return true;
      await player.tap(button);
      return player.within(TAP_AGAIN_SECONDS, async () => (await player.findVisible(wanted)).length > 0);
    });
  }

  private async closeAll(): Promise<void> {
    const { player } = this;
    await player.until('all windows are closed', async () => {
      const buttons = ['reward_view/click_btn', 'plus_power_view/close_btn', 'close'];
      const [button] = (await Promise.all(buttons.map((name) => player.findVisible(name)))).flat();
      if (!button) return true;
      await player.touch(button);
      await player.pause(1);
      return false;
    });
  }
}
