/*
 * Puts the translated text that its base class looks up into the `RichText` of the same node, and
 * uses the manager's own registration for rich texts.
 */
import { RichText } from '#engine/components/RichText';
import { component } from '#engine/metadata';
import { i18nManager } from '../texts/i18nManager';
import { i18nText } from './i18nText';

@component('i18nRichText', { single: true, requires: [RichText] })
export class i18nRichText extends i18nText {
  protected show(text: string): void {
    const label = this.getComponent(RichText);
    if (label) label.text = text;
  }

  protected register(add: boolean): void {
    i18nManager.addOrDelRichText(this, add);
  }
}
