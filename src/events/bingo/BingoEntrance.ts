import { EventCell } from '#activity/kit/widgets/EventCell';
import { GetType } from '#data/enums/GetType';
import { Opacity } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import type { BingoController } from './BingoController';

/**
 * Duration of the animation that shows the number of new coins. The number moves from `GAIN_START_Y` to `GAIN_END_Y`.
 */
const GAIN_SECONDS = 2;
const [GAIN_START_Y, GAIN_END_Y] = [25, 92];

/** The cell of bingo in the order bar. It shows the player's coins and the progress of the pass. */
@registerClass('BingoEntrance')
export class BingoEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-bingo/entrance/bingo_entrance';
  private pass: PassFollower | undefined;

  protected get rules(): BingoController | undefined {
    return Entry.getController('BingoController');
  }

  override onInit(): void {
    const pass = () => Entry.getController('BingoPassCardViewController');
    this.pass = followPass(this, pass, { points: 'res_41', onIconsArrived: ({ addValue }) => this.showGain(addValue) });
    super.onInit();
    this.addEventListener(EventName.UP_RES, ({ resourceType, getType }) => {
      // The coins of a ticket are shown by `showGain()`, when their animation has ended.
      if (resourceType === ResourceType.BingoCoin && getType !== GetType.UseProp) this.showCoins();
    });
  }

  protected openPage(): void {
    Entry.getController('BingoViewController')?.showBingoView();
  }

  protected refresh(): void {
    this.pass?.refresh();
    this.showCoins();
  }

  /** Shows the number of new coins, which moves up and fades out. */
  private showGain(coins: number): void {
    this.showCoins();
    const [gain, cover] = [this.getNodeWithName('gain'), this.getComponentWithName('gain', Opacity)];
    if (!gain || !cover) return;
    for (const moving of [gain, cover]) engine.tweens.stopAllByTarget(moving);
    this.setText('gain_value', `+${coins}`);
    Object.assign(gain, { active: true, y: GAIN_START_Y });
    cover.opacity = 255;
    tween(gain).to(GAIN_SECONDS, { y: GAIN_END_Y }, { easing: 'quintOut' }).start();
    tween(cover).to(GAIN_SECONDS, { opacity: 0 }).start();
  }

  private showCoins(): void {
    const { coins = 0 } = this.rules ?? {};
    this.setNodeActive('reddot', coins > 0);
    this.setText('value', coins);
  }
}
