import { Label } from '#engine/components/Label';
import type { BaseView } from '#framework/views/BaseView';

/** What stands on a window's ribbon: at the till its goods have the same name. */
export const windowTitleOf = (window: BaseView | undefined): string | undefined =>
  window?.getComponentWithName('title_label', Label)?.text;
