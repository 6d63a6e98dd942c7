import { Label } from '#engine/components/Label';
import type { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';

/** Copies the text of a label when the player taps it. */
export function copyOnTap(view: BaseView, name: string): void {
  view.addClickEventListenerByName(name, () => {
    PlatformManager.instance.platform?.copyToClipboard(view.getComponentWithName(name, Label)?.text ?? '');
  });
}
