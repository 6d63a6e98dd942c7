/*
 * Plays a talk line by line in one window. onOpen fills a queue, and next takes one line from it
 * per tap on the big button, until the queue is empty and the window closes. The button stays off
 * while a line is being built up, so a tap cannot start a second run of next.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { nameKeyOf } from '#rooms/talk/nameKeyOf';
import type { TalkLine } from './EntrustDialogViewController';
import { popUp, showCharacter } from './showCharacter';

@registerClass('EntrustDialogView')
export class EntrustDialogView extends BaseView<'remote/-entrust/dialog/entrust_dialog_view'> {
  private lines: TalkLine[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('big_btn', () => void this.next());
  }

  override onOpen({ datas }: { readonly datas: readonly TalkLine[] }): void {
    // Copied, because next removes lines from the queue and the caller's list must stay whole.
    this.lines = [...datas];
    void this.next();
  }

  private async next(): Promise<void> {
    this.setNodeActive('big_btn', false);
    const line = this.lines.shift();
    if (!line) {
      this.viewController?.hideView();
      return;
    }
    this.setNodeActive('npc_spine', false);
    this.setNodeActive('stamp', !line.npcName);
    this.setNodeActive('name_bg', nameKeyOf(line.npcName) !== '');
    const words = this.getComponentWithName('content_label', i18nRichText);
    const name = this.getComponentWithName('name', i18nLabel);
    if (words) words.string = line.dialogKey;
    if (name) name.string = nameKeyOf(line.npcName);
    if (line.npcName) await showCharacter(this.getNodeWithName('npc_spine'), line.npcName);
    // Stops if the view is no longer valid after the wait for the character.
    if (!this.isValid()) return;
    this.setNodeActive('npc_spine', line.npcName !== '');
    await popUp(this.getNodeWithName('bg'));
    this.setNodeActive('big_btn', true);
  }
}
