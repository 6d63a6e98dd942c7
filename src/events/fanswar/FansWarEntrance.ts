/*
 * Mirrors the current round in the order bar. The cell holds no state of its own: a status or
 * score event leads to `refresh()`, which reads the record, the round and the status from the
 * controller again, and falls back to the waiting text while that controller is missing. A tap
 * goes through the controller of the page, which may ask for a character first.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { floatUp } from '#activity/kit/widgets/floatUp';
import { ProgressBar } from '#engine/components/ProgressBar';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { type FansWarController, PlayerStatus } from './FansWarController';

/**
 * The cell of the fan meeting in the order bar. Its progress bar shows the player's part of the round's fans. Fans that
 * the opponent has won are not counted.
 */
@registerClass('FansWarEntrance')
export class FansWarEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-fanswar/entrance/prefab/fas_war_entrance';

  protected get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.ONE_ON_ONE_STATUS_CHANGE, () => this.refresh());
    // Gains of both sides need a refresh, because the opponent's gains lower the number after the
    // slash. The floating number appears for the player's own gains only.
    this.addEventListener(EventName.ONE_ON_ONE_ADD_SCORE, ({ self }) => {
      if (self) floatUp(this.getNodeWithName('flutter_num'));
      this.refresh();
    });
  }

  protected openPage(): void {
    Entry.getController('FansWarMatchViewController')?.showView();
  }

  protected refresh(): void {
    const { record, round, curPlayerStatus = PlayerStatus.NO_PARTICIPATE } = this.rules ?? {};
    const isFighting = curPlayerStatus === PlayerStatus.FIGHTING;
    const own = isFighting ? (record?.curRoundPlayerScore ?? 0) : 0;
    // In a round of 100 fans with 40 for the opponent and 30 for the player, the text is 30/60 and
    // the bar stands at 0.5. When nothing is left for the player, the bar is set to 0 instead of
    // dividing by zero.
    const open = (round?.fansCount ?? 0) - (record?.curRoundAiScore ?? 0);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = open > 0 ? Math.min(1, own / open) : 0;
    const waitText = i18nManager.getLabel(
      curPlayerStatus === PlayerStatus.MATCHING ? 'fans_seeks_rival' : 'fans_go_on_stage',
    );
    this.setText('score', isFighting ? `${own}/${open}` : waitText);
    this.setNodeActive('reddot', false);
  }
}
