/*
 * Shows one of two questions before a cup starts and passes the tapped button to the controller as
 * an answer. The controller stores the answer and hides the window, and the promise of `ask()`
 * resolves when the window has disappeared.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { CallType, type CupStart, type RestartTipsViewController, ShowType } from './RestartTipsViewController';

const DAY_SECONDS = 86_400;

@registerClass('RestartTipsView')
export class RestartTipsView extends BaseView<'remote/-cup/restarttips/restart_tips_view'> {
  override onInit(): void {
    // Links each button to its answer. Both questions share this table, so a new button needs only
    // an entry here.
    const answers = { ok_btn: CallType.Restart, no_btn: CallType.Cancel, begin_btn: CallType.Begin } as const;
    for (const [name, answer] of Object.entries(answers)) {
      this.addClickEventListenerByName(name as keyof typeof answers, () => this.controller.choose(answer));
    }
  }

  override onOpen({ type, cupId }: CupStart): void {
    this.setNodeActive('begin_view', type === ShowType.Begin);
    // The opposite condition of the line above, so exactly one of the two questions is active.
    this.setNodeActive('restart_view', type !== ShowType.Begin);
    const rules = Entry.getController('CupController');
    const seconds = rules?.getTimeLimit(cupId) ?? 0;
    // Seven whole days are shown without hours.
    const time = TickManager.formatActivityButtonTime(seconds, seconds % DAY_SECONDS === 0);
    this.setText('restart_label1', i18nManager.getLabel('cup_restart', [time]));
    // This is the cup the player is in the middle of, not `cupId`, which is the one that would
    // start.
    const own = rules?.doingLevelCupId ?? '';
    const name = PlayerManager.instance?.userData.cupData?.getCupData(own)?.config.name ?? '';
    this.setText('begin_label1', i18nManager.getLabel('start_challenge_instruction1', [i18nManager.getLabel(name)]));
  }

  private get controller(): RestartTipsViewController {
    return this.viewController as RestartTipsViewController;
  }
}
