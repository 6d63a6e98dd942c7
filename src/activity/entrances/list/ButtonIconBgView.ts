import { registerClass } from '#framework/registry';
import { BaseButtonView } from './BaseButtonView';

/** Background of an entrance. */
@registerClass('ButtonIconBgView')
export class ButtonIconBgView extends BaseButtonView {
  override updateView(): void {
    this.setPicture('icon_bg', this.data?.getBtnBgName() ?? '');
  }
}
