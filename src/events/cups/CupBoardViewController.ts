import { BaseTabBarBoardViewController } from '#board/screen/BaseTabBarBoardViewController';
import { registerClass } from '#framework/classes/registry';

/** Opens the page with the board of the current cup. */
@registerClass('CupBoardViewController')
export class CupBoardViewController extends BaseTabBarBoardViewController {}
