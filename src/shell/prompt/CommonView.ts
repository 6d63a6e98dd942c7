import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { paintButton } from '#framework/widgets/paintButton';
import type { CommonTipOptions } from './CommonViewController';

export enum CommonViewSelect {
  Close = 0,
  Green = 1,
  Red = 2,
}

const SINGLE_BUTTON_WIDTH = 360;
const PAIRED_BUTTON_WIDTH = 252;
/** If the text is higher than this, the window grows. */
const DEFAULT_TEXT_HEIGHT = 120;

/** Window with a question or a message. After it has closed, it calls the callback for the player's choice. */
@registerClass('CommonView')
export class CommonView extends BaseView {
  select = CommonViewSelect.Close;
  greenCall: (() => void) | undefined;
  redCall: (() => void) | undefined;
  closeCall: (() => void) | undefined;
  private onGreenTap: (() => void) | undefined;
  private hasOpenQuestion = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/common-5';
  }

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => {
      const { onGreenTap } = this;
      this.onGreenTap = undefined;
      onGreenTap?.();
      this.choose(CommonViewSelect.Green);
    });
    this.addClickEventListenerByName('red_btn', () => this.choose(CommonViewSelect.Red));
  }

  /** Shows a question. If another one is still open, it is replaced, and its `closeCall` is called. */
  override onOpen(options: CommonTipOptions = {}): void {
    if (this.hasOpenQuestion) this.callLater(this.closeCall);
    this.hasOpenQuestion = true;
    this.select = CommonViewSelect.Close;
    this.greenCall = options.greenBtnCall;
    this.redCall = options.redBtnCall;
    this.closeCall = options.closeCall;
    this.onGreenTap = options.onGreenTap;
    const {
      tip,
      title = 'UI_prompt_title',
      greenBtnText,
      redBtnText = 'UI_cancel',
      isShowRedBtn = false,
      isDanger = false,
    } = options;
    this.write('btn_label', greenBtnText || 'UI_cxlj');
    this.write('red_btn_label', redBtnText);
    this.setNodeActive('red_btn', isShowRedBtn);
    const green = this.getNodeWithName('ok_btn');
    if (green) green.width = isShowRedBtn ? PAIRED_BUTTON_WIDTH : SINGLE_BUTTON_WIDTH;
    paintButton(green, isDanger ? 'red' : 'green');
    this.setText('title_label', i18nManager.getLabel(title));
    const message = this.getComponentWithName('text', RichText);
    if (message) {
      message.text = toRichText(tip || 'UI_wlyc');
      const more = Math.max(0, message.node.height - DEFAULT_TEXT_HEIGHT);
      lowerDialog(this.boundNode, -more, ['buttons']);
      message.node.y -= more / 2;
    }
    this.setNodeActive('close_btn', options.closeCall !== undefined);
  }

  override onClose(): void {
    this.hasOpenQuestion = false;
    const chosen = [undefined, this.greenCall, this.redCall][this.select];
    this.callLater(chosen ?? this.closeCall);
  }

  private choose(select: CommonViewSelect): void {
    this.select = select;
    this.viewController?.hideView();
  }

  /** Calls a callback asynchronously, because it may open the next window. */
  private callLater(call: (() => void) | undefined): void {
    if (call) void Promise.resolve().then(call);
  }

  private write(name: string, key: string): void {
    const label = this.getComponentWithName(name, i18nLabel);
    if (label) label.string = key;
  }
}

/** Markup works only if `text` is a text key. Otherwise "<" is shown as it is. */
const toRichText = (text: string): string => i18nManager.getStringForKey(text) ?? text.replaceAll('<', '<\u2060');
