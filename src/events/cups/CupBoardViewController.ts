import { BaseTabBarBoardViewController } from '#board/screen/BaseTabBarBoardViewController';
import { registerClass } from '#framework/registry';

/** The page with the board of the cup in play. */
@registerClass('CupBoardViewController')
export class CupBoardViewController extends BaseTabBarBoardViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    CupBoardViewController: CupBoardViewController;
  }
}
