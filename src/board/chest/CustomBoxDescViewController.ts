import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CustomBoxDescView } from './CustomBoxDescView';

export enum CustomBoxType {
  NORMAL = 1,
  RARE = 2,
}

export const NORMAL_CHEST = '10249';
export const RARE_CHEST = '10250';

/** Opens the window that explains a chest. Pass a `CustomBoxType` to `showView()`. */
@registerClass('CustomBoxDescViewController')
export class CustomBoxDescViewController extends BaseViewController<CustomBoxDescView> {}
