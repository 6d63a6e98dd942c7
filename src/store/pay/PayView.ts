import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { Settling } from '#framework/views/Settling';
import type { PayNotice } from './PayViewController';

const NOTICE = '即将进入客服会话。在客服会话中点击<color=#d64a4a>右下角图片</color>即可开始充值。';
const PLAY_MONEY = '这是<color=#d64a4a>模拟支付</color>：用的是游戏里的玩具钱，不花一分真钱。';

@registerClass('PayView')
export class PayView extends BaseView<'gameassets/-views/pay/pay_view'> {
  private ok: (() => void) | undefined;
  private cancel: (() => void) | undefined;
  /** The button comes up where the goods were touched: a second tap there buys nothing. */
  private readonly offer = new Settling();

  viewPrefabDirectory(): string {
    return 'gameassets/-views/pay';
  }

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.offer.isSettled && this.answer(this.ok));
    this.addClickEventListenerByName('close_button', () => this.answer(this.cancel));
  }

  override onOpen({ ok, cancel, goods }: PayNotice = {}): void {
    this.offer.change();
    this.ok = ok;
    this.cancel = cancel;
    this.setNodeActive('page', !goods);
    this.setNodeActive('till', goods !== undefined);
    this.setText('title_label', goods ? '模拟支付' : '充值');
    this.setText('ok_label', goods ? '用玩具钱付' : '去充值');
    this.setText('goods_label', goods?.name ?? '');
    this.setText('price_label', `¥${goods?.price ?? 0}`);
    const hint = this.getComponentWithName('hint', RichText);
    if (hint) hint.text = goods ? PLAY_MONEY : NOTICE;
  }

  private answer(call: (() => void) | undefined): void {
    call?.();
    this.viewController?.hideView();
  }
}
