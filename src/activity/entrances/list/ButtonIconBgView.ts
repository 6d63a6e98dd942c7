import { registerClass } from '#framework/registry';
import { BaseButtonView } from './BaseButtonView';

/** The plate behind an entrance. */
@registerClass('ButtonIconBgView')
export class ButtonIconBgView extends BaseButtonView {
  override updateView(): void {
    this.paint('icon_bg', this.data?.getBtnBgName() ?? '');
  }
}
