/*
 * Asks one question at a time and shows the wording, button and item picture that fit the request.
 * `onOpen` stores the request and fills the window, a tap on the active button runs `callback` and
 * asks the controller to hide the window, and `onClose` drops the request before it runs
 * `cancelCall`. The stored `deal` marks a question as open, so `confirm` does nothing without it.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { HorizontalAlign } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { DealType, type SalePromptRequest } from './SalePromptViewController';

interface PromptTexts {
  readonly title: string;
  readonly text: string;
  readonly button: 'dia_btn' | 'sale_btn' | 'discard_btn';
}

const BUTTONS = ['dia_btn', 'sale_btn', 'discard_btn'] as const;
const UNLOCK: PromptTexts = { title: 'UI_tishi_goumai_1', text: 'UI_tishi_goumai_2', button: 'dia_btn' };
const SPEED_UP: PromptTexts = { title: 'UI_tishi_jiasu_1', text: 'UI_tishi_jiasu_2', button: 'dia_btn' };
const SELL: PromptTexts = { title: 'UI_sell_title', text: 'UI_sell_remind', button: 'sale_btn' };
const DISCARD: PromptTexts = { title: 'UI_discard_title', text: 'UI_discard_remind', button: 'discard_btn' };

function questionFor({ type, data }: SalePromptRequest): PromptTexts {
  if (type === DealType.UNLOCK) return UNLOCK;
  if (type === DealType.SPEED_UP) return SPEED_UP;
  // A missing item, configuration or price counts as 0 and leads to the discard question, while a
  // price of 5 leads to the sale question.
  return (data?.item?.itemConfig?.sellPrice ?? 0) > 0 ? SELL : DISCARD;
}

@registerClass('SalePromptView')
export class SalePromptView extends BaseView {
  private deal: SalePromptRequest | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/saleprompt';
  }

  override onInit(): void {
    for (const name of BUTTONS) this.addClickEventListenerByName(name, () => this.confirm());
    this.addClickEventListenerByName('cancel_btn', () => this.viewController?.hideView());
  }

  override onOpen(deal: SalePromptRequest): void {
    this.deal = deal;
    const { title, text, button } = questionFor(deal);
    const costsDiamonds = button === 'dia_btn';
    this.setText('title_label', i18nManager.getLabel(title));
    const message = this.getComponentWithName('prompt_text', RichText);
    if (message) {
      // The price goes into the text only for diamond questions, and a missing `count` becomes 0.
      // The text must be set before `layout.lines` is read, since the alignment depends on the new
      // text.
      message.text = i18nManager.getLabel(text, costsDiamonds ? [deal.count ?? 0] : []);
      // Questions about selling or discarding are aligned to the left if their text has several lines.
      const isShort = message.layout.lines.length < 2;
      message.horizontalAlign = costsDiamonds || isShort ? HorizontalAlign.Center : HorizontalAlign.Left;
    }
    // Switching all three buttons also undoes the choice of an earlier question.
    for (const name of BUTTONS) this.setNodeActive(name, name === button);
    this.showItem(deal);
  }

  override onClose(): void {
    const { deal } = this;
    // The field is cleared first, so a second close or a tap during `cancelCall` finds no request.
    this.deal = undefined;
    deal?.cancelCall?.();
  }

  /** Confirms the question and closes the window. Ignores a second tap while the window closes. */
  private confirm(): void {
    const { deal } = this;
    if (!deal || this.isClosing) return;
    deal.callback(deal.data);
    this.viewController?.hideView();
  }

  private showItem(deal: SalePromptRequest): void {
    const icon = this.getComponentWithName('item_icon', Sprite);
    if (!icon) return;
    // Without this, a request that has no item id would keep the picture of the previous one.
    clearPicture(icon);
    const itemId = deal.data?.item?.itemId;
    if (itemId) void showPictureWhenLoaded(icon, () => ItemHelper.loadItemSprite(itemId));
  }
}
