import { EventPageController } from '#activity/kit/EventPageController';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { JigsawController } from './JigsawController';
import type { JigsawView } from './JigsawView';

/** How reports call what has opened the page. */
export enum JigsawOpenSource {
  Entrance = 1,
  Board = 2,
}

const ATLAS_PATH = 'remote/-jigsaw/jigsawnum/jigsaw_num';

/** Opens the picture, and shows its pieces to whoever gives them. */
@viewController('JigsawViewController')
export class JigsawViewController extends EventPageController<JigsawView> {
  protected override readonly until = 'endOfShow';
  private atlas: Promise<SpriteAtlas | undefined> | undefined;

  protected get rules(): JigsawController | undefined {
    return Entry.getController('JigsawController');
  }

  /** As it lies in the tray. */
  getJigsawImageByPoint(point: number): Promise<SpriteFrame | undefined> {
    return this.getNumJigsawImageByPoint(point);
  }

  /** Stays in memory once it is there: boxes show it again and again. */
  async getNumJigsawImageByPoint(point: number): Promise<SpriteFrame | undefined> {
    this.atlas ??= Entry.getManager(AssetsManager)?.loadAtlasAsync(ATLAS_PATH);
    try {
      return (await this.atlas)?.getSpriteFrame(`jigsaw_${point}`);
    } catch (error) {
      this.atlas = undefined;
      throw error;
    }
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    JigsawViewController: JigsawViewController;
  }
}
