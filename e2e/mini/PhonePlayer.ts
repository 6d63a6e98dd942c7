import assert from 'node:assert/strict';
import { setTimeout } from 'node:timers/promises';
import { Customer } from '../Customer';
import { BASKET, cellsWith, pickProgress } from '../Newcomer';
import { CONNECTION_LOST_WINDOW, type Player } from '../Player';

/** Size of the phone's window. Small, because a machine without a graphics card draws slowly. */
export const WINDOW = { width: 180, height: 320 };
const UNFOLDED_WIDTH = 220;
/** Slightly longer than the shortest video that players can share. */
const RECORDING_MS = 3500;
/** Time in which the game must show that the connection is lost. */
const NOTICE_TIMEOUT_SECONDS = 60;
/**
 * Limit for the images in memory. Some are loaded and not drawn yet: up to 9 million pixels, and more on a busy computer.
 * Without freeing images after their upload, there are 45 million.
 */
const MAX_PIXELS = 16_000_000;
/** WeChat takes the network from a game that is hidden for five seconds. */
const HIDDEN_SECONDS = 7;
/** After this time, the game has noticed that the connection is closed, and has released the interrupted sounds. */
const RETURN_SECONDS = 2;

/** What the test can do with the phone. The functions are in e2e/mini/page.html. */
interface PhoneCalls {
  open(): void;
  isOpen(): boolean;
  setOffline(offline: boolean): void;
  setHidden(hidden: boolean): void;
  loseTouchEnd(): void;
  fillWithOldFile(): void;
  fillWithOtherApps(): void;
  countFiles(): number;
  countPixels(): number;
  countEnds(): number;
  loseGraphics(): void;
}

export type Phone = <Name extends keyof PhoneCalls>(
  call: Name,
  ...values: Parameters<PhoneCalls[Name]>
) => Promise<ReturnType<PhoneCalls[Name]>>;

/** Plays what every runtime must support: touches, sockets, payments, videos and storage. */
export class PhonePlayer extends Customer {
  constructor(
    player: Player,
    onStage: (stage: string) => Promise<void>,
    private readonly phone: Phone,
  ) {
    super(player, onStage);
  }

  async play(): Promise<void> {
    const { player, phone } = this;
    await this.enter();
    await this.onStage('in the game');
    await this.unfold();
    await this.buyDiamonds();
    await this.onStage('purchase delivered');
    await this.watchVideo();
    await this.onStage('video rewarded');
    if ((await player.findVisible('record_btn')).length) {
      await this.shareRecording();
      await this.onStage('recording shared');
    }

    await this.openBoard();
    await this.interruptDrags();
    await this.makeCookies(2);
    await this.onStage('merged after interrupted drags');
    await player.tap('task_complete');
    await player.until('the reward of the order is granted', async () => (await player.state()).stars >= 3);
    await this.onStage('first order completed');
    const pixels = await phone('countPixels');
    assert(pixels < MAX_PIXELS, `The game keeps images with ${pixels} pixels in memory.`);

    await this.loseConnection();
    await this.onStage('connected again');
    await this.leaveGame();
    await this.onStage('connected after a pause');

    const before = await player.state();
    await this.loseGraphics();
    await this.onStage('started again without graphics');
    await phone('open');
    await this.enter();
    assert.deepEqual(pickProgress(await player.state()), pickProgress(before));
    await this.onStage('progress kept');

    if (!(await phone('countFiles'))) return;
    await phone('fillWithOldFile');
    await this.startWithFullStorage(1);
    assert((await phone('countFiles')) > 1);
    await this.onStage('stored files again after the storage was full');
    await phone('fillWithOtherApps');
    await this.startWithFullStorage(0);
    await this.onStage('started without space for files');
  }

  /** Finishes the tutorial and buys diamonds, on a game server without prepared saves. */
  async buyAsNewcomer(): Promise<void> {
    await this.enter('break_into_btn');
    await this.playTutorial(() => this.startAgain());
    await this.buyDiamonds();
    await this.onStage('purchase delivered');
  }

  /** Leaves the game and starts it again. The game stores the progress when it is hidden. */
  private async startAgain(): Promise<void> {
    await this.phone('setHidden', true);
    // The game answers after it has reacted to the event.
    await this.player.state();
    await this.phone('open');
  }

  /** Records the game and shares the video for energy. Only Douyin has the button. */
  private async shareRecording(): Promise<void> {
    const { player } = this;
    const { energy } = await player.state();
    await player.tap('record_btn');
    await setTimeout(RECORDING_MS);
    await player.tap('record_btn');
    await player.tapUntilGone('ok_btn');
    await player.until('the energy for the recording is granted', async () => (await player.state()).energy > energy);
  }

  /** Opens and closes a foldable phone. The room must fill the window each time. */
  private async unfold(): Promise<void> {
    const { player } = this;
    for (const width of [UNFOLDED_WIDTH, WINDOW.width]) {
      await player.resize(width, WINDOW.height);
      await player.until('the room fills the window', async () => {
        const [room] = await player.findVisible('main_view');
        return room && Math.abs(room.width - width) < 1;
      });
      await this.onStage(`window ${width} wide`);
    }
  }

  /** Opens the game until the room is open. The game may close itself `maxCloses` times to delete files. */
  private async startWithFullStorage(maxCloses: number): Promise<void> {
    const { player, phone } = this;
    const isVisible = async (name: string) => (await player.findVisible(name)).length > 0;
    for (let closes = 0; ; closes++) {
      await phone('open');
      const result = await player.until(
        'the room is open, or the game is closed',
        async () => (!(await phone('isOpen')) && 'closed') || ((await isVisible('main_view')) && 'open'),
      );
      if (result === 'open') break;
      assert(closes < maxCloses, 'The game closes itself at each start.');
    }
    await player.settle();
    for (const prompt of [CONNECTION_LOST_WINDOW, 'common_view'])
      assert(!(await isVisible(prompt)), 'The game tells the player that it must close.');
  }

  /** Drags the basket twice, while the game is hidden and while it stays visible. The phone reports neither end. */
  private async interruptDrags(): Promise<void> {
    const { player, phone } = this;
    const [basket] = cellsWith(await player.state(), BASKET);
    assert(basket);
    const target = [basket[0], basket[1] + 1] as const;
    await player.dragCell(basket, target, () => phone('setHidden', true));
    await phone('setHidden', false);
    await player.dragCell(basket, target, () => phone('loseTouchEnd'));
  }

  /** Waits for a node, by default the room. Gives the player's consent if the game asks for it. */
  private async enter(node = 'main_view'): Promise<void> {
    const { player } = this;
    await player.until(`"${node}" is visible`, async () => {
      const [consent] = await player.findVisible('privacy_view/yes_btn');
      if (consent) await player.touch(consent);
      return (await player.findVisible(node)).length > 0;
    });
    await player.settle();
  }

  private async openBoard(): Promise<void> {
    await this.open('game_board', 'item_board');
    await this.player.idle();
  }

  /**
   * Leaves the game for so long that WeChat closes the connection. The tap before starts a sound. The game must connect
   * again by itself.
   */
  private async leaveGame(): Promise<void> {
    const { player, phone } = this;
    await this.tapBasket();
    await phone('setHidden', true);
    await player.pause(HIDDEN_SECONDS);
    await phone('setHidden', false);
    await player.pause(RETURN_SECONDS);
    await this.waitForConnection();
  }

  /** Takes the graphics away while the game is hidden. The game must restart, or close if it cannot restart. */
  private async loseGraphics(): Promise<void> {
    const { player, phone } = this;
    const ends = await phone('countEnds');
    await phone('setHidden', true);
    await phone('loseGraphics');
    await phone('setHidden', false);
    await player.until('the game has ended', async () => (await phone('countEnds')) > ends);
    if (!(await phone('isOpen'))) await phone('open');
    await this.enter();
  }

  /** Taps the basket while the connection is lost. The game must show a message about the loss, and connect again. */
  private async loseConnection(): Promise<void> {
    const { player } = this;
    await this.phone('setOffline', true);
    await this.tapBasket();
    await player.waitFor(CONNECTION_LOST_WINDOW, NOTICE_TIMEOUT_SECONDS);
    await this.phone('setOffline', false);
    await this.waitForConnection();
  }

  private async waitForConnection(): Promise<void> {
    const { player } = this;
    await player.until(
      'the game is connected again',
      async () => !(await player.findVisible(CONNECTION_LOST_WINDOW)).length,
    );
  }
}
