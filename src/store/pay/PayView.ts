/*
 * Draws one confirmation window in two forms: with `goods` it shows their name and price, without
 * them the "page" node. Opening stores both callbacks, and a tap on a button runs the matching one
 * and then hides the window.
 */
import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { RecentChange } from '#framework/views/RecentChange';
import type { PayNotice } from './PayViewController';

@registerClass('PayView')
export class PayView extends BaseView<'gameassets/-views/pay/pay_view'> {
  private ok: (() => void) | undefined;
  private cancel: (() => void) | undefined;
  /** Ignores the second tap if the player double-taps the goods. Otherwise, this tap could confirm the payment. */
  private readonly buttonChange = new RecentChange();

  override onInit(): void {
    // A tap that comes too early is dropped, not delayed: the window stays open and the player
    // must tap again.
    this.addClickEventListenerByName('ok_btn', () => this.buttonChange.isSeen && this.answer(this.ok));
    this.addClickEventListenerByName('close_button', () => this.answer(this.cancel));
  }

  override onOpen({ ok, cancel, goods }: PayNotice = {}): void {
    this.buttonChange.record();
    // Both callbacks are replaced on each opening, even by undefined, so an answer can't reach an
    // earlier caller.
    this.ok = ok;
    this.cancel = cancel;
    this.setNodeActive('page', !goods);
    this.setNodeActive('till', goods !== undefined);
    this.setText('title_label', i18nManager.getLabel(goods ? 'pay_play_title' : 'pay_desk_title'));
    this.setText('ok_label', i18nManager.getLabel(goods ? 'pay_play_go' : 'pay_desk_go'));
    this.setText('goods_label', goods?.name ?? '');
    this.setText('price_label', `￥${goods?.price ?? 0}`);
    const hint = this.getComponentWithName('hint', RichText);
    if (hint) hint.text = i18nManager.getLabel(goods ? 'pay_play_about' : 'pay_desk_about');
  }

  private answer(call: (() => void) | undefined): void {
    // The callback runs before the window hides, so `payWithPlayMoney` has its flag set when its
    // wait ends.
    call?.();
    this.viewController?.hideView();
  }
}
