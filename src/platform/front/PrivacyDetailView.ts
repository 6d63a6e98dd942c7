import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { loadResource } from '#framework/assets/loadResource';
import { i18nManager } from '#framework/i18nManager';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';

/** Shows a whole legal text. */
@registerClass('PrivacyDetailView')
export class PrivacyDetailView extends BaseView {
  private type = PrivacyType.PRIVACY;

  viewPrefabDirectory(): string {
    return 'gameassets/-views/privacyView/';
  }

  override onOpen(type: PrivacyType): void {
    this.type = type;
    const { documents } = this;
    if (documents) {
      this.setText('title_label', type === PrivacyType.PRIVACY ? documents.privacyTitle : documents.agreementTitle);
    }
    this.setContent('');
    this.getComponentWithName('ScrollView', ScrollView)?.scrollTo({ y: 0 });
  }

  override onOpenAnimationComplete(): void {
    void this.loadText(this.type);
  }

  private get documents() {
    return PlatformManager.instance.platform?.customPrivacyConfig();
  }

  private async loadText(type: PrivacyType): Promise<void> {
    const { documents } = this;
    if (!documents) return;
    const file = type === PrivacyType.PRIVACY ? documents.privacyFileName : documents.agreementFileName;
    try {
      const { text } = await loadResource(`txts/${file}`, 'text');
      if (this.isValid() && this.type === type) this.setContent(`<color=#9d6045>${text}</color>`);
    } catch (error) {
      Logger.error(`The text "${file}" could not be loaded.`, error);
      if (this.isValid() && this.type === type) this.setContent(i18nManager.getLabel('UI_wlyc'));
    }
  }

  private setContent(text: string): void {
    const label = this.getComponentWithName('text', RichText);
    if (label) label.text = text;
  }
}
