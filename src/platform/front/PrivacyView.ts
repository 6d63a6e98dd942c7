import { RichText } from '#engine/components/RichText';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';
import type { PrivacyCallbacks } from './PrivacyViewController';

/** Shows a short text that asks the player for consent. */
@registerClass('PrivacyView')
export class PrivacyView extends BaseView {
  private answers: PrivacyCallbacks | undefined;

  viewPrefabDirectory(): string {
    return 'gameassets/-views/privacyView/';
  }

  override onInit(): void {
    const { platform } = PlatformManager.instance;
    const isPublishers = platform?.useKwendoPrivacy() ?? false;
    const text = this.getComponentWithName('text2', RichText);
    if (text) {
      text.text = isPublishers
        ? (platform?.kwendoPrivacyTitle() ?? '')
        : (platform?.customPrivacyConfig()?.title ?? '');
    }
    this.setNodeActive('privacy_layout', !isPublishers);
    if (isPublishers) {
      this.addClickEventListenerByName('text2', () => platform?.openPage(platform.kwendoPrivacyURL()));
    }
    this.addClickEventListenerByName('Button', () => openText(PrivacyType.USER));
    this.addClickEventListenerByName('Button-001', () => openText(PrivacyType.PRIVACY));
    this.addClickEventListenerByName('yes_btn', () => this.answers?.agree());
    this.addClickEventListenerByName('no_btn', () => this.answers?.refuse());
  }

  override onOpen(answers: PrivacyCallbacks): void {
    this.answers = answers;
  }
}

const openText = (type: PrivacyType): void => Entry.getController('PrivacyDetailViewController')?.showView(type);
