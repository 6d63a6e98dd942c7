/*
 * Puts the translated text that its base class looks up into the `Label` of the same node, and
 * registers with the manager as a label.
 */
import { Label } from '#engine/components/Label';
import { component } from '#engine/metadata';
import { i18nManager } from '../texts/i18nManager';
import { i18nText } from './i18nText';

@component('i18nLabel', { single: true, requires: [Label] })
export class i18nLabel extends i18nText {
  protected show(text: string): void {
    const label = this.getComponent(Label);
    if (label) label.text = text;
  }

  protected register(add: boolean): void {
    i18nManager.addOrDelLabel(this, add);
  }
}
