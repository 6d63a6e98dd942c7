import { EventCell } from '#activity/kit/EventCell';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import type { BingoController } from './BingoController';

/** The bingo shop among the orders: its coins, and how far its pass is. */
@registerClass('BingoEntrance')
export class BingoEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-bingo/entrance/bingo_entrance';
  private pass: PassFollower | undefined;

  protected get rules(): BingoController | undefined {
    return Entry.getController('BingoController');
  }

  override onInit(): void {
    const pass = () => Entry.getController('BingoPassCardViewController');
    this.pass = followPass(this, pass, { points: 'res_41' });
    super.onInit();
    this.addEventListener(EventName.UP_RES, () => this.showCoins());
  }

  protected openPage(): void {
    Entry.getController('BingoViewController')?.showBingoView();
  }

  protected refresh(): void {
    this.pass?.refresh();
    this.showCoins();
  }

  private showCoins(): void {
    const { coins = 0 } = this.rules ?? {};
    this.setNodeActive('reddot', coins > 0);
    this.setText('value', coins);
  }
}
