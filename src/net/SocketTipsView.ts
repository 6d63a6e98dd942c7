import type { Label } from '#engine/components/Label';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { RecentChange } from '#framework/views/RecentChange';
import { TemplateRef } from '#framework/views/TemplateRef';
import { fitNotice } from '#framework/widgets/fitNotice';
import { paintButton } from '#framework/widgets/paintButton';
import { QXButton } from '#framework/widgets/QXButton';
import type { SocketTipsOptions } from './SocketTipsViewController';

/** Nodes and labels of the window. The fields are named after the nodes of the prefab. */
@registerClass('SocketTipsViewRef')
export class SocketTipsViewRef extends TemplateRef {
  declare readonly hintLabel: Label;
  declare readonly uidLabel: Label;
  declare readonly closeButton: Node;
  declare readonly sureButton: Node;
  declare readonly sureLabel: Label;
  declare readonly mask: Node;
}

/** Window with a message and up to two buttons. */
@registerClass('SocketTipsView')
export class SocketTipsView extends BaseView {
  private options: SocketTipsOptions | undefined;
  /** Time at which the player has closed the last message. */
  private readonly closing = new RecentChange();

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/sockettips';
  }

  override onInit(): void {
    const { closeButton, sureButton } = this.getRef<SocketTipsViewRef>();
    for (const node of [closeButton, sureButton]) {
      const button = node.getComponent(QXButton);
      // The next message can appear at once in the same place, and its buttons have other actions.
      if (button) button.acceptsTap = () => this.closing.isSeen;
    }
    this.addClickEventListener(closeButton, () => {
      this.closing.record();
      this.options?.closeCallback?.();
      this.viewController?.hideView();
    });
    this.addClickEventListener(sureButton, () => this.options?.sureButtonCallback?.());
  }

  override onOpen(options: SocketTipsOptions): void {
    this.options = options;
    const ref = this.getRef<SocketTipsViewRef>();
    ref.uidLabel.text = options.uid ? `ID:${options.uid}` : '';
    ref.hintLabel.text = i18nManager.getLabel(options.body);
    ref.mask.active = options.showMask ?? true;
    ref.closeButton.active = options.showCloseButton ?? false;
    ref.sureButton.active = options.showSureButton ?? false;
    ref.sureLabel.text = options.sureButtonTitle ?? '确定';
    paintButton(ref.sureButton, options.isDanger ? 'red' : 'green');
    fitNotice(this.boundNode, 'hint$Label', ['sure_button', 'uid$Label'], ref.sureButton.active);
  }
}
