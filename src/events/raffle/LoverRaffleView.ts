/*
 * Draws the raffle window from the state that LoverRaffleController holds, and keeps no copy of
 * that state itself. `refresh` redraws the whole page and is safe to repeat: it runs on opening,
 * on UPDATE_BUTTONS and when the countdown ends. Taps on the main button either claim through
 * LoverRaffleViewController, which also works out the reward amounts, or close the window. The
 * only things kept between refreshes are the clock and the contact picture.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { TipsManager } from '#framework/views/TipsManager';
import { Clock } from '#framework/widgets/Clock';
import { PlatformManager } from '#platform/PlatformManager';
import { WxRemoteSpriteChildView } from '#social/WxRemoteSpriteChildView';
import type { LoverRaffleController } from './LoverRaffleController';
import { RaffleResult as Result } from './LoverRaffleData';
import type { LoverRaffleViewController } from './LoverRaffleViewController';

const RESULT_NODES: Readonly<Record<Result, string>> = {
  [Result.ToBeSettled]: 'reward_node',
  [Result.None]: 'no_reward',
  [Result.One]: 'first_reward',
  [Result.Two]: 'second_reward',
  [Result.Three]: 'third_reward',
};
/**
 * `refresh` goes through all these nodes and leaves exactly one of them active.
 */
const PANELS = [...new Set(Object.values(RESULT_NODES))];

/** Name of the node with the contact of customer support, for the two highest rewards. */
const CONTACT_NODES: ReadonlyMap<Result, string> = new Map([
  [Result.One, 'first_code'],
  [Result.Two, 'second_code'],
]);

/** The raffle window. It shows the player's tickets and a countdown, and after the draw the result. */
@registerClass('LoverRaffleView')
export class LoverRaffleView extends BaseView {
  private readonly clock = new Clock(this);
  private contact: WxRemoteSpriteChildView | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-activity/-lover/raffle/prefab';
  }

  override onInit(): void {
    const clock = this.getNodeWithName('clock');
    if (clock) this.clock.bindNode(clock);
    // The refresh is put off with `delayCall`, because it sets or hides the same clock that is
    // just reporting its end.
    this.clock.timeOverCall = () => this.delayCall(0, () => this.refresh());
    this.addClickEventListenerByName('check_btn', () => this.toggleTickets());
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('LoverRaffleRuleViewController')?.showView(),
    );
    this.addClickEventListenerByName('btn', () => this.onButtonTap());
    // Refreshes the window, because this event is also dispatched when the state of the raffle is loaded.
    this.addEventListener(EventName.UPDATE_BUTTONS, () => this.isActive() && this.refresh());
  }

  override onOpen(): void {
    this.setNodeActive('raffle_content', false);
    this.refresh();
    // Without a controller the defaults apply and no sound is played. `result > Result.None`
    // covers the three prizes and leaves out both "no reward" (0) and "to be settled" (-1).
    const { isSettled = false, result = Result.None } = this.rules ?? {};
    if (isSettled && result > Result.None) playSound(AudioPath.SFX_WINNING);
  }

  /**
   * Closing the window after a settled result without a reward marks the raffle as done, which
   * also removes the entrance button. Prizes are not finished here: a first or second prize keeps
   * its entrance, so the contact can be opened again, and the third prize is finished by claiming
   * it.
   */
  override onClose(): void {
    const { rules } = this;
    if (rules?.isSettled && rules.result === Result.None) rules.finish();
  }

  refresh(): void {
    const { rules } = this;
    if (!rules) return;
    const { tickets, isSettled, isDrawn, isCollecting, result } = rules;
    this.setText('all_ticket_num', rules.valentineData?.totalTicket ?? 0);
    this.setText('self_ticket_num', tickets.length);
    const { reward, rewardOfTicket } = this.controller;
    // The total is the amount for one ticket times the number of tickets: with 3 tickets at 5
    // each, this label shows ×15 and `each_num` shows ×5. Without a configured reward both show
    // ×0.
    this.setText('tili_num', `×${reward?.amount ?? 0}`);
    this.setText('each_num', `×${rewardOfTicket?.amount ?? 0}`);
    // Between the end of play and the arrival of the result, `result` is still ToBeSettled, so the
    // page keeps `reward_node` until the server has drawn.
    const shown = isDrawn ? RESULT_NODES[result] : 'reward_node';
    // The list of tickets must not cover the result.
    if (!this.getNodeWithName(shown)?.active) this.setNodeActive('raffle_content', false);
    // Must come after the check above: once this loop has run, the shown panel is active and a
    // change of panel can't be noticed any more.
    for (const panel of PANELS) this.setNodeActive(panel, panel === shown);
    if (isDrawn) this.showContact(result);
    // Only the third prize is claimed with the button. The three labels follow the same order of
    // cases as `onButtonTap`, so change both together.
    const isWinner = isSettled && result === Result.Three;
    this.setText(
      'btn_label',
      i18nManager.getLabel(isWinner ? 'raffle_claim' : isCollecting ? 'raffle_go' : 'raffle_wait'),
    );
    this.showTime(rules);
    this.listTickets(tickets);
  }

  /** Shows a QR code to contact customer support. Only the WeChat version has such a picture. */
  private showContact(result: Result): void {
    const place = this.getNodeWithName(CONTACT_NODES.get(result) ?? '');
    const picture = PlatformManager.instance.platform?.qrCodePicture('vip_kefu');
    if (!place || !picture) return;
    // Created once, as each refresh after the draw gets here again. It stays bound to the node of
    // the first result, which fits because the controller doesn't replace a settled result within
    // a run.
    if (!this.contact) {
      this.contact = new WxRemoteSpriteChildView(this, picture);
      this.contact.bindNode(place);
    }
    this.contact.show();
  }

  /**
   * Counts down in two phases: first to the end of the event that gives tickets, then to the end
   * of play of the raffle. When the first phase runs out, the clock triggers a refresh, which
   * comes back here and starts the second.
   */
  private showTime({ isCollecting, isDrawn, linkActivity, activity }: LoverRaffleController): void {
    this.setNodeActive('count_down_node', !isDrawn);
    this.setNodeActive('time_end', isDrawn);
    if (isDrawn) {
      this.clock.hideTimeOut();
      return;
    }
    this.setText('timer_label', i18nManager.getLabel(isCollecting ? 'raffle_collecting' : 'raffle_drawing'));
    this.clock.setTimeOutByWhatTime((isCollecting ? linkActivity?.offlineTime : activity?.endOpenTime) ?? 0);
  }

  private listTickets(tickets: readonly number[]): void {
    const list = this.getNodeWithName('content');
    const row = this.getPrefabWithName('raffle_item');
    // Only the number of rows decides whether the list is rebuilt, so the frequent refreshes leave
    // a list of the same length as it is.
    if (!list || !row || list.children.length === tickets.length) return;
    // Loops over a copy, because destroying a row may change `children` during the loop.
    for (const old of [...list.children]) old.destroy();
    // Rows count from 1 and numbers are padded to six digits: ticket 123 in the second row gives 2
    // and "000123". Longer numbers are not cut.
    tickets.forEach((ticket, i) => {
      const item = instantiate(row);
      setLabelText(
        item.child('text'),
        i18nManager.getLabel('love_raffle_num', [i + 1, String(ticket).padStart(6, '0')]),
      );
      list.addChild(item);
    });
  }

  private toggleTickets(): void {
    if (this.rules?.tickets.length)
      this.setNodeActive('raffle_content', !this.getNodeWithName('raffle_content')?.active);
    else TipsManager.instance?.show('love_raffle_tip');
  }

  /**
   * The claim comes first and leaves the window open, since `claim` closes it only when the reward
   * is granted or was already received. While tickets can still be collected, `goToBoard` is
   * handed to `hideView`; otherwise the window just closes.
   */
  private onButtonTap(): void {
    const { rules, controller } = this;
    if (rules?.isSettled && rules.result === Result.Three) void controller.claim();
    else if (rules?.isCollecting) controller.hideView(goToBoard);
    else controller.hideView();
  }

  private get rules(): LoverRaffleController | undefined {
    return Entry.getController('LoverRaffleController');
  }

  private get controller(): LoverRaffleViewController {
    return this.viewController as LoverRaffleViewController;
  }
}
