import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';
import type { PrivacyCallbacks } from './PrivacyViewController';

/** Shows a short text that asks the player for consent. */
@registerClass('PrivacyView')
export class PrivacyView extends BaseView {
  private callbacks: PrivacyCallbacks | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/privacyView/';
  }

  override onInit(): void {
    const { platform } = PlatformManager.instance;
    const isOnWebPage = platform?.useKwendoPrivacy() ?? false;
    const text = this.getComponentWithName('text2', RichText);
    if (text) {
      text.text = isOnWebPage ? (platform?.kwendoPrivacyTitle() ?? '') : (platform?.customPrivacyConfig()?.title ?? '');
    }
    this.setNodeActive('privacy_layout', !isOnWebPage);
    if (isOnWebPage) {
      this.addClickEventListenerByName('text2', () => platform?.openPage(platform.kwendoPrivacyURL()));
    }
    this.addClickEventListenerByName('Button', () => openText(PrivacyType.USER));
    this.addClickEventListenerByName('Button-001', () => openText(PrivacyType.PRIVACY));
    this.addClickEventListenerByName('yes_btn', () => this.callbacks?.agree());
    this.addClickEventListenerByName('no_btn', () => this.callbacks?.refuse());
  }

  override onOpen(callbacks: PrivacyCallbacks): void {
    this.callbacks = callbacks;
  }
}

const openText = (type: PrivacyType): void => Entry.getController('PrivacyDetailViewController')?.showView(type);
