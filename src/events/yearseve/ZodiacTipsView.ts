import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';

/** Prompt before the sign of the current year is exchanged for the normal reward. */
@registerClass('ZodiacTipsView')
export class ZodiacTipsView extends BaseView<'remote/-activity/-yearseve/exchange/zodiac_tips_view'> {
  override onInit(): void {
    const answer = (isSure: boolean) => () => Entry.getController('ZodiacTipsViewController')?.answer(isSure);
    this.addClickEventListenerByName('yes_btn', answer(true));
    this.addClickEventListenerByName('no_btn', answer(false));
  }
}
