import { Label } from '#engine/components/Label';
import type { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';

/** Copies `text` when the player taps this node. By default, copies the text of its label. */
export function copyOnTap(view: BaseView, name: string, text?: string): void {
  view.addClickEventListenerByName(name, () => {
    const copied = text ?? view.getComponentWithName(name, Label)?.text ?? '';
    PlatformManager.instance.platform?.copyToClipboard(copied);
  });
}
