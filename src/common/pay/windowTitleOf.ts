import { Label } from '#engine/components/Label';
import type { BaseView } from '#framework/views/BaseView';

/** Returns the title of a window, so that the payment dialog can show the same name for the goods. */
export const windowTitleOf = (window: BaseView | undefined): string | undefined =>
  window?.getComponentWithName('title_label', Label)?.text;
