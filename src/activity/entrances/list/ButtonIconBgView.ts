import { registerClass } from '#framework/classes/registry';
import { BaseButtonView } from './BaseButtonView';

/** The part of an entrance that shows its additional background picture, if it has one. */
@registerClass('ButtonIconBgView')
export class ButtonIconBgView extends BaseButtonView {
  override updateView(): void {
    this.setPicture('icon_bg', this.data?.getBtnBgName() ?? '');
  }
}
