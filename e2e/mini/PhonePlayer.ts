import assert from 'node:assert/strict';
import { Newcomer, pickProgress } from '../Newcomer';
import { CONNECTION_LOST_WINDOW, type Player } from '../Player';

const TAP_AGAIN_SECONDS = 3;
/** Time in which the game must show that the connection is lost. */
const NOTICE_TIMEOUT_SECONDS = 60;

/** Plays what every runtime must support: touches, sockets, payments, videos and storage. */
export class PhonePlayer extends Newcomer {
  constructor(
    player: Player,
    onStage: (stage: string) => Promise<void>,
    private readonly setOffline: (offline: boolean) => Promise<void>,
  ) {
    super(player, onStage);
  }

  async play(restart: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await this.enter();
    await this.onStage('in the game');
    await this.buyDiamonds();
    await this.onStage('purchase delivered');
    await this.watchVideo();
    await this.onStage('video rewarded');

    await this.openBoard();
    await this.makeCookies(2);
    await player.tap('task_complete');
    await player.until('the reward of the order is granted', async () => (await player.state()).stars >= 3);
    await this.onStage('first order completed');

    await this.loseConnection();
    await this.onStage('connected again');

    const before = await player.state();
    await restart();
    await this.enter();
    assert.deepEqual(pickProgress(await player.state()), pickProgress(before));
    await this.onStage('progress kept');
  }

  /** Waits until the room is open. Gives the player's consent if the game asks for it. */
  private async enter(): Promise<void> {
    const { player } = this;
    await player.until('the room is open', async () => {
      const [consent] = await player.findVisible('privacy_view/yes_btn');
      if (consent) await player.touch(consent);
      return (await player.findVisible('main_view')).length > 0;
    });
    await player.settle();
  }

  private async buyDiamonds(): Promise<void> {
    const { player } = this;
    const { diamonds } = await player.state();
    await this.open('store_item_btn', 'diamond_layer/plus');
    await player.settle();
    await player.tap('store_item_btn');
    await player.until('the diamonds are granted', async () => (await player.state()).diamonds > diamonds);
    await this.closeAll();
  }

  private async watchVideo(): Promise<void> {
    const { player } = this;
    const { energy } = await player.state();
    await this.open('video_btn', 'power_layer/plus');
    await player.settle();
    await player.tap('video_btn');
    await player.until('the energy is granted', async () => (await player.state()).energy > energy);
    await this.closeAll();
  }

  private async openBoard(): Promise<void> {
    await this.open('game_board', 'item_board');
    await this.player.idle();
  }

  /** Taps the basket while the connection is lost. The game must show a message about the loss, and connect again. */
  private async loseConnection(): Promise<void> {
    const { player } = this;
    await this.setOffline(true);
    await this.tapBasket();
    await player.waitFor(CONNECTION_LOST_WINDOW, NOTICE_TIMEOUT_SECONDS);
    await this.setOffline(false);
    await player.until(
      'the game is connected again',
      async () => !(await player.findVisible(CONNECTION_LOST_WINDOW)).length,
    );
  }

  private async open(wanted: string, button: string): Promise<void> {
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
