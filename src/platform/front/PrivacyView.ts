import { RichText } from '#engine/components/RichText';
import { registerClass } from '#framework/classes/registry';
import { color } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';
import type { PrivacyCallbacks } from './PrivacyViewController';

/** Height of the links below the text, with the space around them. */
const LINKS_HEIGHT = 72;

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
      text.text = isOnWebPage
        ? markPolicy(platform?.kwendoPrivacyTitle() ?? '')
        : (platform?.customPrivacyConfig()?.title ?? '');
    }
    this.setNodeActive('privacy_layout', !isOnWebPage);
    if (isOnWebPage) {
      lowerDialog(this.boundNode, LINKS_HEIGHT, ['no_btn', 'yes_btn']);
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

/** Colours the name of the privacy policy like a link, because a tap on the text opens this document. */
const markPolicy = (text: string): string =>
  text.replace('《隐私政策》', `<color=#${color.link.toString(16)}>$&</color>`);
