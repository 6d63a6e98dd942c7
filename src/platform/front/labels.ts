/*
 * Helpers that find a label in a view by its node name, to change its text or to copy it on a tap.
 */
import { Label } from '#engine/components/Label';
import type { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';

export function setText(view: BaseView, name: string, text: string): void {
  const label = view.getComponentWithName(name, Label);
  if (label) label.text = text;
}

/** Players send their id to the support. */
export function copyOnTap(view: BaseView, name: string): void {
  view.addClickEventListenerByName(name, () => {
    // Read at the time of the tap, so later changes count.
    PlatformManager.instance.platform?.copyToClipboard(view.getComponentWithName(name, Label)?.text ?? '');
  });
}
