import type { SpriteFrame } from '#engine/assets/assets';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { BaseTabViewController } from './tabs/BaseTabViewController';

/* What the shell asks of features that are still to be written. */

type Picture = Promise<SpriteFrame | undefined>;

/** A page whose tab is explained to the player once. */
interface TabWithGuide extends BaseViewController {
  /** True when the guide starts. */
  tryStartUnlockGuide(): boolean;
}

interface Jigsaws extends BaseViewController {
  /** `type` is the piece's size: 1 is the small one. */
  getJigsawImageByPoint(point: number, type?: number): Picture;
  getNumJigsawImageByPoint(point: number): Picture;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CupTabViewController: BaseTabViewController;
    CupListViewController: TabWithGuide;

    JigsawViewController: Jigsaws;
  }
}
