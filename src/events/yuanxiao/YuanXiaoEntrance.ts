/*
 * Puts a cell into the order bar that shows the player's dough and opens the dumpling board.
 * EarningCell does the work, and this class supplies the controllers, the count and the event
 * name.
 */
import { startGuide } from '#common/guides';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { EarningCell } from '#pass/entrance/EarningCell';
import type { YuanXiaoController } from './YuanXiaoController';

/** Cell of the dumpling event in the order bar. It shows the amount of dough and the progress of the pass. */
@registerClass('YuanXiaoEntrance')
export class YuanXiaoEntrance extends EarningCell {
  protected readonly template = 'remote/-activity/-yuanxiao/entrance/yuanxiao_entrance';
  /**
   * YuanXiaoController sends this event from dispatchDoughChange, both after earning and after
   * using dough.
   */
  protected readonly changeEvent = EventName.UP_STUFF_VALUE;
  protected readonly itemPrefab = 'add_res';

  protected get rules(): YuanXiaoController | undefined {
    return Entry.getController('YuanXiaoController');
  }

  protected get passRules(): BasePassCardViewController | undefined {
    return Entry.getController('YuanxiaoPassViewController');
  }

  protected get count(): number {
    return this.rules?.dough ?? 0;
  }

  protected openPage(): void {
    // The page itself can refuse: while the event is playable, a player who has never earned dough
    // only gets a tip.
    Entry.getController('YuanXiaoBoardViewController')?.showView();
  }

  protected override onArrived(): void {
    startGuide('checkYuanXiaoEnterGuide');
  }
}
